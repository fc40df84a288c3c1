/*
 * Turns a cart into sections of rows and serves them to the table view as its own data source.
 * show() rebuilds the sections and reloads; after that, headers, heights, cells and taps look up
 * their row by section and index, so the sections and the reload belong together. Taps go to the
 * listener and change nothing here. Which rows are swiped open is kept apart from the sections by
 * product id, and so outlives a new cart.
 */
#include "features/cart/cart_table.h"

#include "features/cart/cart_cell.h"
#include "features/cart/promotions/promotion_cells.h"

using namespace CartParts;

static constexpr double HeaderHeight = 39;

CartTable::CartTable(Weak<CartTableDelegate> listener)
    : listener_(std::move(listener))
{
    setBackground(Palette::page);
    setSeparatorColor(Palette::clear);
    setDataSource(this);
}

void CartTable::show(const VLCartInfo &cart, const CartTicks &ticks)
{
    ticks_ = ticks;
    promotions_ = cart.promationDict;
    // A product that has left the cart can't be swiped shut any more. If its id stayed,
    // hasOpenSwipes() would remain true and keep the rows from being highlighted.
    editingProductArray_.removeIf([&](const QString &id) { return !cart.holds(id); });

    sections_.clear();
    for (const auto &shop : cart.shopDict.values()) {
        sections_.append({ shop });
        for (const auto &group : shop->collectDict.values())
            sections_.last().rows += rowsOf(group);
    }
    // The missing shop marks this section: viewForHeader and productCell test for it. Its rows
    // have no group and keep the full line.
    if (!cart.uncheckableProDict.isEmpty()) {
        sections_.append(Section {});
        for (const auto &product : cart.uncheckableProDict.values())
            sections_.last().rows.append({ Row::Product, product });
    }
    // Last, because the table asks for rows and cells from the state set above.
    reload();
}

QList<CartTable::Row> CartTable::rowsOf(const Shared<VLCollectInfo> &group)
{
    QList<Row> rows;
    // Inset lines hold the products of a promotion together. A Collect group of two products
    // becomes Promotion, Product with an inset line, Product with a full line that closes the
    // group.
    const Line line = group->collectType == CollectType::NoPromotion ? Line::Full : Line::Inset;
    for (const auto &product : group->productDict.values())
        rows.append({ Row::Product, product, group, line });

    // The gift rows carry the group's first product, from which the height and content of
    // FixedGifts and the tap on GiftChoice are later served.
    const auto first = group->productDict.values().value(0);
    switch (group->collectType) {
    case CollectType::NoPromotion:
        break;
    case CollectType::Collect:
        rows.prepend({ Row::Promotion, {}, group });
        rows.last().line = Line::Full;
        break;
    case CollectType::GiftOrTradeUp:
        // The chosen gift has a row only once there is one, while the row for choosing follows in
        // either case. Two products with a chosen gift make four rows.
        if (group->promotionType->gift_product || group->promotionType->exch_product)
            rows.append({ Row::ChosenGift, first, group });
        rows.append({ Row::GiftChoice, first, group });
        break;
    case CollectType::FixedGifts:
        rows.append({ Row::FixedGifts, first, group });
        break;
    }
    return rows;
}

void CartTable::noteSwipe(const QString &productId, bool isOpen)
{
    // Removing first keeps an id from being listed twice when the same row reports itself open
    // again.
    editingProductArray_.removeAll(productId);
    if (isOpen)
        editingProductArray_.append(productId);
}

void CartTable::closeSwipes()
{
    editingProductArray_.clear();
    // Cells out of sight need no call: productCell sets their swipe state from the emptied list
    // when they are next filled.
    for (const auto &cell : visibleCells()) {
        if (const auto product = as<VLCartCell>(cell))
            product->closeSwipe();
    }
}

double CartTable::heightForHeader(TableView &, int)
{
    return HeaderHeight;
}

Ref<ui::View> CartTable::viewForHeader(TableView &, int section)
{
    const auto header = make<View>(QRectF(0, 0, Width, HeaderHeight));
    header->setBackground(colorWithHex(0xffffff, 0.95));
    addLine(*header, Line::Full, -0.5); // On the line that ends the section above.
    addBottomLine(*header, Line::Full);

    const auto shop = sections_[section].shop;
    if (!shop) {
        header->add(make<ui::Label>(QRectF(15, 0, 290, HeaderHeight), "以下商品暂时不能购买", 14, Palette::ink));
        return header;
    }
    auto &box = header->add(make<VLCartSelectButton>(HeaderHeight));
    box.setSelected(ticks_.isShopTicked(*shop));
    // The handler holds its own reference to the shop, which therefore stays valid even after
    // show() has replaced the sections.
    box.on(ui::Tapped, { this, [this, shop] { listener_->selectProductsByShop(*shop); } });
    header->add(make<ui::Label>(QRectF(box.width(), 0, 257, HeaderHeight), shop->shop_name, 14, Palette::ink));
    return header;
}

double CartTable::heightForRow(TableView &, ui::IndexPath path)
{
    const Row &row = rowAt(path);
    switch (row.kind) {
    case Row::Product:
        // Products leave the switch for the return below it, which gives the function a result on
        // every path.
        break;
    case Row::Promotion:
        return CollectPromotionCell::Height;
    case Row::ChosenGift:
        return ChosenGiftCell::Height;
    case Row::GiftChoice:
        return GiftChoiceCell::Height;
    case Row::FixedGifts:
        return FixedGiftsCell::heightFor(*row.product);
    }
    return VLCartCell::heightFor(*row.product);
}

template <class Cell>
static Ref<ui::TableCell> cellShowing(ui::TableView &table, const QString &kind, const auto &record)
{
    // A reused cell may still show another row, so it is filled before it is handed out. Each cell
    // type is paired with a kind string of its own.
    const auto cell = table.reuse<Cell>(kind);
    cell->show(record);
    return cell;
}

Ref<ui::TableCell> CartTable::cellForRow(TableView &, ui::IndexPath path)
{
    const Row &row = rowAt(path);
    switch (row.kind) {
    case Row::Product:
        break;
    case Row::Promotion:
        return cellShowing<CollectPromotionCell>(*this, "promotion", *promotions_[row.group->promotion_id]);
    case Row::ChosenGift:
        return cellShowing<ChosenGiftCell>(*this, "chosen gift", *row.group->promotionType);
    case Row::GiftChoice:
        return cellShowing<GiftChoiceCell>(*this, "gift choice", *row.group->promotionType);
    case Row::FixedGifts:
        return cellShowing<FixedGiftsCell>(*this, "fixed gifts", *row.product);
    }
    return productCell(sections_[path.section], row);
}

Ref<ui::TableCell> CartTable::productCell(const Section &section, const Row &row)
{
    const QString &id = row.product->vl_id;
    const auto cell = reuse<VLCartCell>("productCell");
    cell->setDelegate(listener_);
    // Ticks are looked up under the shop id, or under UnavailableShop in the section without a
    // shop. The listener has to file a tap under the same key, or the box would not follow it. The
    // swipe state is passed in too, so that a reload doesn't close an open row.
    cell->setViewWithProduct(row.product,
        { .isTicked = ticks_.isTicked(section.shop ? section.shop->shop_id : CartTicks::UnavailableShop, id),
            .isEditing = ticks_.isForEditing(),
            .isSwipedOpen = editingProductArray_.contains(id),
            .line = row.line });
    return cell;
}

void CartTable::didSelectRow(TableView &, ui::IndexPath path)
{
    deselectRow(path);
    // A copy, because the listener may cause show() to replace the sections during the call. The
    // copy's shared pointers keep product and group alive until it returns.
    const Row row = rowAt(path);
    // ChosenGift and FixedGifts rows fall through all three tests and answer no tap.
    if (row.kind == Row::Product)
        listener_->showProduct(*row.product);
    else if (row.kind == Row::Promotion)
        listener_->showPromoProductList(row.group->promotion_id);
    else if (row.kind == Row::GiftChoice)
        listener_->showGiftProductList(*row.product);
}
