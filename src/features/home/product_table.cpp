/*
 * Draws one growing list of products either as cards or as rows. append() adds to products_ and
 * reloads; the table methods read viewType_ to choose row count, height and cell, so a flip
 * changes that field and reloads. Taps arrive through the card delegate in the grid and through
 * row selection in the list, and meet in choose().
 */
#include "features/home/product_table.h"

#include "core/support/data.h"
#include "kit/products/product_list_cell.h"
#include "kit/products/search_result_product_cell.h"
#include "shell/loading/loader.h"

static constexpr double FlipSeconds = 1;

Ref<ui::View> listFooter(Loader &loader)
{
    // The answer holds for the moment of the call, so each new page needs a new footer.
    return loader.hasMore() ? loader.moreFooter(50) : make<ui::View>(QRectF(0, 0, 320, 10));
}

ProductTable::ProductTable(ViewType viewType, Action<const CommonProduct &> chosen)
    : viewType_(viewType)
    , chosen_(std::move(chosen))
{
    add(tableView_).setDataSource(this);
    tableView_->setSeparatorColor(Palette::clear);
    add(topButton_).setImage("zhiding");
    topButton_->on(ui::Tapped, { this, [this] { tableView_->setContentOffset({}, ui::Animated::Yes); } });
    reload();
}

void ProductTable::append(const Records<CommonProduct> &products, const Ref<View> &footer)
{
    products_ += products;
    tableView_->setFooterView(footer);
    reload();
}

void ProductTable::flipViewType()
{
    const bool wasGrid = viewType_ == ViewType::Grid;
    viewType_ = wasGrid ? ViewType::List : ViewType::Grid;
    const auto flip = wasGrid ? ui::Transition::FlipFromLeft : ui::Transition::FlipFromRight;
    // The type has changed already, so the reload inside the transition builds the new layout.
    ui::transition(*tableView_, flip, FlipSeconds, [this] { reload(); });
}

void ProductTable::layout()
{
    tableView_->setFrame(bounds());
    // This leaves 10 to the right of the button and 15 below it.
    topButton_->setFrame({ width() - 54, height() - 57, 44, 42 });
}

void ProductTable::reload()
{
    tableView_->setBackground(viewType_ == ViewType::Grid ? Palette::gridGround : Palette::page);
    tableView_->reload();
}

void ProductTable::choose(const CommonProduct &product)
{
    // A product without a valid id ignores the tap.
    if (VLFunction::checkStringValid(product.vl_id))
        chosen_(product);
}

int ProductTable::numberOfRows(ui::TableView &, int)
{
    // A grid row holds several products, so there a row number is not an index into products_.
    return viewType_ == ViewType::Grid ? VLProductListCell::rowsFor(products_) : products_.size();
}

double ProductTable::heightForRow(ui::TableView &, ui::IndexPath)
{
    return viewType_ == ViewType::Grid ? VLProductListCell::Height : SearchResultProductCell::Height;
}

Ref<ui::TableCell> ProductTable::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    if (viewType_ == ViewType::List) {
        const auto cell = table.reuse<SearchResultProductCell>("listCell");
        cell->show(*elementAt(products_, path.row));
        return cell;
    }
    // Each kind of cell has its own reuse name. With a shared name, a flip could bring back a cell
    // of the other kind, and the cast below would not fit.
    const auto withoutHearts = [] { return make<VLProductListCell>(ProductItemView::Style::WishList); };
    const auto cell = as<VLProductListCell>(table.reuse("blockCell", withoutHearts));
    cell->updateView(products_, path.row, this);
    return cell;
}

void ProductTable::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    // In the grid the cards report their own taps, and the row only loses its highlight.
    if (viewType_ == ViewType::List)
        choose(*elementAt(products_, path.row));
}
