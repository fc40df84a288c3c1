/*
 * Shows the cart as a table with one section for a shop and keeps what it shows in shops_. The
 * loader calls listCart, listCartDidLoad fills shops_ and reloads the table, and the row counts,
 * headings and cells are derived from it. Until a reply has come there are no sections.
 */
#pragma once

#include "services/trade/cart_service.h"
#include "services/trade/cart_v2.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// The cart by shop, each with a button that settles it alone. It shows the cart as it was when the screen opened.
class ChooseOrderFlowController : public ui::ViewController, public ui::TableDataSource {
public:
    ChooseOrderFlowController();

private:
    struct Shop {
        QString id = "0";
        QString name = {};
        bool hasRows = false; // Of any kind.
        Records<CommonProduct> products = {};
    };

    void viewDidLoad() override;
    void listCart();
    void listCartDidLoad(const CartV2 &cart);
    Ref<ui::TableCell> totalCell(const Shop &shop);
    void checkout(const QString &shopId);

    int numberOfSections(ui::TableView &) override { return shops_.size(); }
    // One more than the products, for the total row that cellForRow puts last.
    int numberOfRows(ui::TableView &, int section) override { return shops_.value(section).products.size() + 1; }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    // A height of 0 hides the heading of a shop without rows, such as the placeholder for an empty
    // cart.
    double heightForHeader(ui::TableView &, int section) override { return shops_.value(section).hasRows ? 30 : 0; }
    Ref<ui::View> viewForHeader(ui::TableView &, int section) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    QList<Shop> shops_;
    VLCartService cartService_;
    Loader loader_ { this, &ChooseOrderFlowController::listCart };
    const Ref<ui::TableView> tableView_ = make<ui::TableView>();
};
