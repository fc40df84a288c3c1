/*
 * Serves a two-column grid from the products that the loaded pages have left in `products_`.
 * `loader_` calls back into `getProducts` whenever a page is due, while `sending_` carries the
 * exchange, so reading and spending stay apart.
 */
#pragma once

#include "kit/tables/grid_view.h"
#include "services/wallet/yuanbao_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "shell/loading/sending.h"

// A declaration is enough for the `Ref` members below, since the constructor and destructor are
// defined in the .cpp.
class OfferCard;
class SignOn;

// One coupon on offer: the products that it is good for, and its exchange for yuanbao. A CMS page may embed its view.
class GiftItemViewController : public ui::ViewController, public ForAnybody, public VLGridViewDataSource {
public:
    explicit GiftItemViewController(const QString &applyId);
    ~GiftItemViewController() override;

private:
    void viewDidLoad() override;

    int numberOfItemsInGridView(VLGridView &) override { return products_.size(); }
    int numberOfColumnsInGridView(VLGridView &) override { return 2; }
    QSizeF sizeForItemInGridView(VLGridView &) override { return { 145.5, 195 }; }
    // 5 more than the height of an item, which leaves a gap between the rows.
    std::optional<double> heightForRowInGridView(VLGridView &) override { return 200; }
    Ref<ui::View> viewForItemInGridView(VLGridView &) override;
    void setDataForItemView(VLGridView &, ui::View &item, VLGridViewIndex index) override;

    void getProducts(int page);
    void listDataDidLoad(const VLYuanbaoProductList &reply);

    void exchangeButtonPressed();
    void exchange();

    const QString aid_;
    // The text of the latest reply. While it is empty, the card with the exchange button stays
    // hidden.
    QString cost_; // In yuanbao.
    Records<ProductInfoNewV2> products_;
    VLYuanbaoService listService_;
    Loader loader_ { this, &GiftItemViewController::getProducts };
    Sending sending_ { this };
    const Ref<SignOn> signOn_;

    const Ref<OfferCard> card_;
    const Ref<VLGridView> grid_ = make<VLGridView>();
};
