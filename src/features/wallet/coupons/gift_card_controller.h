/*
 * Declares a table page that is its own data source: the table's callbacks read shownCards(), and
 * the loader calls getGiftCertificateInfo(), whose reply fills the two lists.
 */
#pragma once

#include "kit/palette.h"
#include "services/wallet/yuanbao_service.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"
#include "ui/views/label.h"

class CouponTabs;

// The customer's gift cards, and what is left on them. It loads whenever it appears.
class GiftCardController : public ui::ViewController, public ui::TableDataSource {
public:
    GiftCardController();
    ~GiftCardController() override;

private:
    void viewDidLoad() override;
    // Loading here rather than in viewDidLoad() also refreshes the list when the customer returns
    // from the activation screen.
    void viewWillAppear() override { loader_.load(); }

    int numberOfRows(ui::TableView &, int) override { return shownCards().size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override { return 47; }
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    double heightForHeader(ui::TableView &, int) override;
    Ref<ui::View> viewForHeader(ui::TableView &, int) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    void getGiftCertificateInfo();
    void getGiftCardInfoReturn(const VLYBCardGiftList &reply);
    const Records<VLYBCardGift> &shownCards() const;

    Records<VLYBCardGift> all_;
    Records<VLYBCardGift> notActivated_;
    VLYuanbaoService service_;
    Loader loader_ { this, &GiftCardController::getGiftCertificateInfo };

    const Ref<ui::View> content_ = make<ui::View>();
    const Ref<ui::Label> totalLine_ = make<ui::Label>(QRectF(15, 15, 300, 20), "", 14, Palette::ink);
    const Ref<ui::TableView> table_ = make<ui::TableView>();
    // Must stay below table_: members are initialised in the order of declaration, and the
    // constructor hands table_.get() to the tabs as the target of their reload.
    const Ref<CouponTabs> tabs_;
};
