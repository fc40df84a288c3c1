#pragma once

#include "features/cart/cart_parts.h"
#include "features/cart/cart_table_delegate.h"
#include "features/cart/cart_ticks.h"
#include "ui/tables/table_view.h"

// The goods of the cart: a section for each shop, with its products by promotion, and one for what can't be bought.
class CartTable : public ui::TableView, public ui::TableDataSource {
public:
    explicit CartTable(Weak<CartTableDelegate> listener);

    void show(const VLCartInfo &cart, const CartTicks &ticks); // Ticks for editing put the rows into edit mode.

    // While the actions of any row are uncovered, no row can be tapped.
    bool hasOpenSwipes() const { return !editingProductArray_.isEmpty(); }
    void noteSwipe(const QString &productId, bool isOpen);
    void closeSwipes();

private:
    struct Row {
        enum Kind { Product, Promotion, ChosenGift, GiftChoice, FixedGifts } kind;
        Shared<CommonProduct> product = {};
        Shared<VLCollectInfo> group = {};
        CartParts::Line line = CartParts::Line::Full;
    };

    struct Section {
        Shared<VLShopInfo> shop; // None for the goods that can't be bought.
        QList<Row> rows = {};
    };

    static QList<Row> rowsOf(const Shared<VLCollectInfo> &group);
    const Row &rowAt(ui::IndexPath path) const { return sections_[path.section].rows[path.row]; }
    Ref<ui::TableCell> productCell(const Section &section, const Row &row);

    int numberOfSections(TableView &) override { return sections_.size(); }
    int numberOfRows(TableView &, int section) override { return sections_[section].rows.size(); }
    double heightForHeader(TableView &, int) override;
    Ref<View> viewForHeader(TableView &, int section) override;
    double heightForRow(TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(TableView &, ui::IndexPath path) override;
    bool shouldHighlight(TableView &, ui::IndexPath) override { return !ticks_.isForEditing() && !hasOpenSwipes(); }
    void didSelectRow(TableView &, ui::IndexPath path) override;

    const Weak<CartTableDelegate> listener_;
    QList<Section> sections_;
    RecordDict<PromoCollectV2> promotions_;
    CartTicks ticks_;
    QStringList editingProductArray_;
};
