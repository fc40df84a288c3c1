#pragma once

#include "features/cart/promotions/promotion_cells.h"
#include "services/trade/cart_service.h"
#include "shell/loading/sending.h"
#include "ui/tables/table_view.h"

#include <optional>

// The panel in which the customer chooses the gift or the trade-up that goes with one product of the cart.
class VLCartGiftlistView : public ui::View, public ui::TableDataSource {
public:
    VLCartGiftlistView(const CommonProduct &mainProduct, Action<> update); // `update`: the cart must be listed again.

private:
    void addToolsBar();
    void choose(const QString &giftId);
    void done();

    int numberOfRows(ui::TableView &, int) override;
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    Ref<ui::TableCell> noGiftCell();

    const QString mainProductId_;
    const bool isTradeUp_;
    const QList<CartGift> giftList_; // Those in stock.
    const Action<> update_;
    std::optional<QString> originalSelectGiftId_;
    std::optional<QString> selectGiftId_; // "0" after unticking one, empty for "no gift": the server is told which.
    Sending sending_ { this };
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
