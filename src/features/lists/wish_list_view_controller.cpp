#include "features/lists/wish_list_view_controller.h"

#include "features/lists/product_rows.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/loading_view.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "kit/tab_bar_flag.h"
#include "kit/tables/load_more.h"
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
    VLLoadingView::showFromView(*table_);
    paging_.reload();
}

void VLWishListViewController::requestPage(int page)
{
    service_.listWishlist(page, WishesPerPage, paging_.expect(this, &VLWishListViewController::pageDidLoad));
}

void VLWishListViewController::pageDidLoad(const VLWishlist &reply)
{
    // The service leaves e-books out, so only the reply as it was sent tells whether the list has ended.
    const bool isEnd = reply.dictOriginalData["list"].count() == 0;
    if (!isEnd && reply.list.isEmpty() && !reply.hasError)
        return paging_.loadMore();

    VLLoadingView::closeFromView(*table_);
    if (reply.hasError)
        return UIFactory::showErrorMsg(reply.getErrorMsg());
    products_ += reply.list;
    paging_.setAllLoaded(isEnd);
    table_->reload();
    setAllDataLoaded(*table_, isEnd);
    if (products_.isEmpty())
        VLEmptyView::showFromView(content(), "wdsc_icon02", "您还没有收藏任何商品");
}

int VLWishListViewController::numberOfRows(ui::TableView &, int)
{
    return ProductRows { products_ }.count();
}

double VLWishListViewController::heightForRow(ui::TableView &, ui::IndexPath path)
{
    return ProductRows { products_ }.height(path);
}

Ref<ui::TableCell> VLWishListViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    if (ProductRows { products_ }.isLoadMore(path))
        return loadMoreCellForTableView(table);
    const auto cell = table.reuse<VLWishListCell>("products");
    cell->updateView(products_, path.row, this);
    return cell;
}

void VLWishListViewController::willDisplay(ui::TableView &, ui::TableCell &, ui::IndexPath path)
{
    if (ProductRows { products_ }.isLoadMore(path))
        paging_.loadMore();
}

void VLWishListViewController::productItemViewDidSelected(ProductItemView &tile)
{
    VLUIUtils::actionForLinkURL("product://pid=" + tile.info()->vl_id, {}, LogPage::WishPanel,
        { .logOthers = QString("source=%1").arg(int(source_)) });
}
