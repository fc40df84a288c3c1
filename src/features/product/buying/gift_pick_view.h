#pragma once

#include "features/product/buying/buy_product_view.h"
#include "services/product/promo_model.h"
#include "ui/tables/table_view.h"

bool isInStock(const GiftExchangeProductInProductPage &gift);

// The panel with a promotion's gifts or trade-ups, made for one showing. Its owner slides it in, and closes it once it
// is confirmed.
class GiftPickView : public ui::View, public ui::TableDataSource {
public:
    struct Actions {
        Action<const QString &> didChoose; // With the gift's id.
        Action<> confirm; // The button that only EnterType::BuyNow has.
    };

    // The gift with the id `giftId`, if the promotion has it, shows as chosen.
    GiftPickView(const PromoModelV2 &promotion, const QString &giftId, EnterType type, const Actions &actions);

private:
    int numberOfRows(ui::TableView &, int) override { return gifts_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    const Records<GiftExchangeProductInProductPage> gifts_;
    const Action<const QString &> didChoose_;
    QString giftId_;
    const Ref<ui::TableView> tableView_ = make<ui::TableView>();
    const Ref<ui::Button> confirmButton_;
};
