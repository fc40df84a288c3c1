/*
 * Holds the state behind the coupon list: two lists from one reply, the loader that fetches them,
 * and the tabs, whose selected index alone decides which list the table shows.
 */
#pragma once

#include "kit/palette.h"
#include "services/wallet/yuanbao_service.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"
#include "ui/views/label.h"

#include <QDateTime>

class CouponTabs;

// The customer's coupons: the shop's own, and those of merchants. It loads once.
class CouponListController : public ui::ViewController, public ui::TableDataSource {
public:
    CouponListController();
    // Defined in the .cpp, where CouponTabs is a complete type; here it is only declared.
    ~CouponListController() override;

    static QDateTime getMaxDateWithDate(const QDateTime &date); // The last second of the fifth day after it.

private:
    void viewDidLoad() override;
    void viewWillAppear() override;

    int numberOfRows(ui::TableView &, int) override { return shownCoupons().size(); }
    // Leaves room for the cell's two lines, which start at 13 and 36.
    double heightForRow(ui::TableView &, ui::IndexPath) override { return 60; }
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    double heightForHeader(ui::TableView &, int) override;
    Ref<ui::View> viewForHeader(ui::TableView &, int) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    void getGiftCertificateInfo();
    void getGiftCertificateInfoReturn(const VLYBCouponList &reply);
    void showTab(const QString &merchantsKind);
    bool showsMerchants() const;
    // Chosen anew at each call, and a reference to a member: don't keep it across a change of tab
    // or a new reply.
    const Records<VLYBCouponItem> &shownCoupons() const { return showsMerchants() ? merchants_ : own_; }

    Records<VLYBCouponItem> own_;
    Records<VLYBCouponItem> merchants_;
    VLYuanbaoService service_;
    Loader loader_ { this, &CouponListController::getGiftCertificateInfo };

    // Made in the constructor's initialiser list, like emptyHint_; the other views are made here.
    const Ref<CouponTabs> tabs_;
    const Ref<ui::Label> countLine_ = make<ui::Label>(QRectF(15, 57, 300, 20), "", 14, Palette::ink);
    const Ref<ui::Label> emptyHint_;
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
