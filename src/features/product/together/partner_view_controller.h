/*
 * Holds the state of a table screen on which partner products are ticked. The loader calls
 * requestOffers(), the reply fills productsList_, and both rows and totals are worked out from
 * that list and the selection.
 */
#pragma once

#include "features/product/together/partner_selection.h"
#include "services/product/product_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// Products that go with one product, to be ticked, and what they all cost together. It puts nothing into the cart.
class PartnerViewController : public ui::ViewController, public ForAnybody, public ui::TableDataSource {
public:
    // Of productInfo just the productInfoNew part is kept.
    PartnerViewController(const ProductV2 &productInfo, const Shared<PartnerSelection> &selection);

private:
    void viewDidLoad() override;
    int numberOfRows(ui::TableView &, int) override { return productsList_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    Ref<ui::View> makeHeader();
    void addTotalsBar();
    void requestOffers();
    void productsListDidLoad(const buytogetherProduct &offers);
    void clickCheckButton(const QString &productId);
    void showTotals();

    const Shared<ProductInfoNewV2> product_;
    // Shared with whoever opened the screen, so ticks outlast it. The handle is const, but edit()
    // changes what it points to.
    const Shared<PartnerSelection> selection_;
    // Empty until the reply has come, and the table then has no rows.
    Records<buytoProductList> productsList_;
    VLProductService productService_;
    Loader loader_ { this, &PartnerViewController::requestOffers };
    const Ref<ui::TableView> table_ = make<ui::TableView>();
    // The text of this label goes into the selection's description as well.
    const Ref<ui::Label> totalNumberLabel_;
    const Ref<ui::Label> totalSalePriceLabel_; // Of the list prices.
    const Ref<ui::Label> totalVeloraPriceLabel_;
};
