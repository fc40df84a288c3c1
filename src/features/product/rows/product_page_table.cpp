/*
 * Turns the page's content into table cells and carries them over from one update to the next.
 * show() has planRows() list the rows, keeps the old cell of a row that hasn't changed, builds the
 * others with makeCell() and reloads the table. A cell whose row is equal but whose content is
 * stale, as after a new choice of variant, is rebuilt only if the caller names its kind. Input in
 * the cells goes to ProductPurchase, while the tap on a row goes to the action given at
 * construction.
 */
#include "features/product/rows/product_page_table.h"

#include "base/notices.h"
#include "features/product/product_purchase.h"
#include "features/product/rows/grid_cell.h"
#include "features/product/rows/info_cells.h"
#include "features/product/rows/name_cells.h"
#include "features/product/rows/price_and_quantity_cell.h"
#include "features/product/rows/promotion_cells.h"
#include "ui/entry/text_field.h"

using enum RowKind;

static Ref<ui::TableCell> makeCell(const ProductRow &row, const ProductPageContent &page, ProductPurchase &purchase)
{
    const ProductV2 &product = page.product;
    switch (row.kind) {
    case Separator:
        return make<SeparatorCell>();
    case PriceAndQuantity:
        return make<PriceAndQuantityCell>(product, Action<int>(&purchase, &ProductPurchase::setQuantity));
    case Name:
        return make<ProductNameCell>(page.info());
    case Book:
        return make<BookCell>(product, Action<>(&purchase, &ProductPurchase::buyEBook));
    case ShopPromotion:
        return make<ShopPromotionCell>(*page.info().shopPromo);
    case Sorvane:
        return make<SorvaneCell>(product);
    case Gifts:
        return make<GiftPromotionCell>(*row.promotion);
    case Promotion:
        return make<PromotionCell>(*row.promotion, purchase.giftId());
    case Judgement:
        return make<JudgementCell>(page);
    case Rank:
        return make<RankCell>(productDetail(product, "bang_rank"));
    case ColorAndSize:
        return make<ColorAndSizeCell>(*product.productAttr, purchase.variant().colorAndSize, purchase.quantity());
    case Express:
        return make<ExpressCell>(page.info());
    case Shop:
        return make<ShopCell>(product.shopInfo->shop_name, page.shopServices);
    case DSR:
        return make<DSRCell>(*page.shopDSR);
    case AlsoBuy:
    case BookHotSale:
    case SameKindBooks:
        return make<GridCell>(row.kind, page);
    // These kinds show just their title. Naming them instead of writing a default lets a compiler
    // warn about a new kind that has no case.
    case Fare:
    case TextPage:
    case WebPage:
    case AuthorWorks:
        break;
    }
    return make<BasicCell>(row.title);
}

// The rows that lead somewhere are those with an arrow; a grid has its arrow in its heading.
static bool isSelectable(const ProductRow &row, const ui::TableCell &cell)
{
    return cell.accessory() || row.kind == AlsoBuy || row.kind == SameKindBooks;
}

ProductPageTable::ProductPageTable(Action<const ProductRow &> didSelect)
    : didSelect_(std::move(didSelect))
{
    setBackground(Palette::gridGround);
    setSeparatorColor(Palette::rowLine);
    setFooterView(make<ui::View>());
    setDataSource(this);
    setDelegate(this);
    observe(ui::keyboardWillMove, { this, &ProductPageTable::keyboardWillMove });
}

ProductPageTable::~ProductPageTable() = default;

void ProductPageTable::show(const ProductPageContent &page, ProductPurchase &purchase, std::optional<RowKind> changed)
{
    QList<Entry> old = std::exchange(entries_, {});
    // Without a changed kind the comparison is false for every entry, so all the old cells remain
    // candidates.
    old.removeIf([&](const Entry &entry) { return entry.row.kind == changed; });
    for (const ProductRow &row : planRows(page)) {
        if (const auto kept = std::ranges::find(old, row, &Entry::row); kept != old.end()) {
            // Taking the entry out of the old list keeps two equal rows, such as two separators,
            // from sharing one cell.
            entries_.append(old.takeAt(kept - old.begin()));
        } else {
            const Ref<ui::TableCell> cell = makeCell(row, page, purchase);
            // Height and selectability are noted once, when the cell is made, and travel with it
            // when it is kept.
            entries_.append({ row, cell, cell->height(), isSelectable(row, *cell) });
        }
    }
    for (qsizetype index = 0; index < entries_.size(); ++index) {
        // The line runs the full width at the end of a group and around separators: for Name,
        // Judgement, Separator only Name gets the inset.
        const bool endsGroup = index + 1 == entries_.size() || entries_[index + 1].row.kind == Separator
            || entries_[index].row.kind == Separator;
        entries_[index].cell->setSeparatorInset(endsGroup ? 0 : SingleProductBaseCell::Margin);
    }

    // The plan must begin with the price row; the lines below rely on it. The price is set on
    // every call because the cell may have been kept while the variant changed.
    const auto priceCell = as<PriceAndQuantityCell>(entries_.first().cell);
    priceCell->setPrice(purchase.variant().priceString);
    if (changed == ColorAndSize) // The panel may have changed the quantity, too.
        priceCell->setQuantity(purchase.quantity());
    reload();
}

bool ProductPageTable::has(RowKind kind) const
{
    return std::ranges::any_of(entries_, [&](const Entry &entry) { return entry.row.kind == kind; });
}

// The number pad hides the buy bar and has no key to close it, so a touch on any row does.
bool ProductPageTable::shouldHighlight(TableView &, ui::IndexPath path)
{
    if (isKeyboardUp_)
        endEditing();
    // The flag is read again after endEditing() and is cleared only by keyboardWillMove(). As long
    // as the keyboard hasn't reported its leaving, the touch selects nothing.
    return !isKeyboardUp_ && entries_[path.row].isSelectable;
}

void ProductPageTable::didSelectRow(TableView &, ui::IndexPath path)
{
    deselectRow(path, ui::Animated::No);
    // A copy, because the action may lead to show(), which replaces the entries while the row is
    // still in use.
    const ProductRow row = entries_[path.row].row;
    didSelect_(row);
}

// The quantity field lies right below the pictures, which the keyboard would leave in sight instead.
void ProductPageTable::keyboardWillMove(const Value &keyboard)
{
    const double top = headerView() ? headerView()->height() : 0;
    // Noted before the window is checked, so the flag stays current while the table is off screen.
    // A height of 0 means that the keyboard is leaving.
    isKeyboardUp_ = keyboard["height"].real() > 0;
    // Only ever scrolls forward: with pictures 320 high, an offset of 120 becomes 320 and one of
    // 400 stays.
    if (isInWindow() && isKeyboardUp_ && contentOffset().y() < top)
        setContentOffset({ 0, top }, ui::Animated::Yes);
}
