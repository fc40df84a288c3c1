/*
 * Pages through the customer's favourites and shows them in a table, two products to a row. The
 * loader drives it: it calls requestPage(), the reply comes to pageDidLoad(), and the table is
 * reloaded from products_. ProductRows translates between products and rows, including the last
 * row that stands for the next page.
 */
#include "features/lists/wish_list_view_controller.h"

#include "features/lists/product_rows.h"
#include "kit/overlays/empty_view.h"
#include "kit/palette.h"
#include "kit/refreshing/load_more.h"
#include "kit/tab_bar_flag.h"
#include "shell/links/router.h"

static constexpr int WishesPerPage = 10;

VLWishListViewController::VLWishListViewController(LogPage source)
    : source_(source)
{
    setHidesTabBarWhenViewWillAppear(*this);
}

void VLWishListViewController::viewDidLoad()
{
    setSheetTitle("我的收藏");
    content().add(table_).setFrame(content().bounds());
    table_->setResizing(ui::FlexibleHeight);
    table_->setBackground(Palette::clear);
    table_->setSeparatorColor(Palette::clear);
    table_->setIndicators(false);
    table_->setAllowsSelection(false);
    table_->setDataSource(this);
    loader_.setUp(*table_, { .toast = LoaderOptions::Toast::Always });
    loader_.loadMoreAtEndOf(*table_, ProductRows::LoadMoreHeight);
    // Comes last, as the reply needs a loader and a table that are set up.
    loader_.load();
}

void VLWishListViewController::requestPage(int page)
{
    service_.listWishlist(page, WishesPerPage, loader_.expect(this, &VLWishListViewController::pageDidLoad));
}

void VLWishListViewController::pageDidLoad(const VLWishlist &reply)
{
    // The service leaves e-books out, so only the reply as it was sent tells whether the list has ended.
    const bool isEnd = reply.dictOriginalData["list"].count() == 0;
    // The first page replaces what is there, so a reload leaves no duplicates; later pages are
    // appended.
    products_ = loader_.isFirstPage() ? reply.list : products_ + reply.list;
    loader_.setAllLoaded(isEnd);
    table_->setFooterView(
        products_.isEmpty() ? loader_.moreFooter() : nullptr); // No row would stand for the next page.
    table_->reload();
    setAllDataLoaded(*table_, isEnd);
    // An empty list alone isn't enough: a page may hold nothing but e-books while more pages
    // follow.
    if (products_.isEmpty() && isEnd)
        VLEmptyView::showFromView(content(), "wdsc_icon02", "您还没有收藏任何商品");
}

int VLWishListViewController::numberOfRows(ui::TableView &, int)
{
    // Ten products make five rows, and one more for the next page: 6 in all, of which row 5 is the
    // loading one.
    return ProductRows { products_ }.count();
}

double VLWishListViewController::heightForRow(ui::TableView &, ui::IndexPath path)
{
    return ProductRows { products_ }.height(path);
}

Ref<ui::TableCell> VLWishListViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    // Must be asked first, since no products belong to that row.
    if (ProductRows { products_ }.isLoadMore(path))
        return loadMoreCellForTableView(table);
    const auto cell = table.reuse<VLWishListCell>("products");
    cell->updateView(products_, path.row, this);
    return cell;
}

void VLWishListViewController::productItemViewDidSelected(ProductItemView &tile)
{
    VLUIUtils::actionForLinkURL("product://pid=" + tile.info()->vl_id, {}, LogPage::WishPanel,
        { .logOthers = QString("source=%1").arg(int(source_)) });
}
