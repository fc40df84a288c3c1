/*
 * Shows a shop's products page by page, for a category, a search, the new arrivals or everything.
 * The loader calls shopSearch with a page number, and the reply comes back to shopSearchDidLoad,
 * which appends rows and updates the footer. Pulling, tapping for more and sorting all go through
 * the same loader, and each request sends query_ as it stands at that moment.
 */
#include "features/shops/shop_products_view_controller.h"

#include "core/support/data.h"
#include "features/shops/shop_product_views.h"
#include "kit/overlays/empty_view.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"

// New arrivals are fixed to "time" and get no sort bar. Other lists start with FirstSort, the tab
// that the bar marks by itself.
ShopProductsViewController::ShopProductsViewController(const QString &shopID, const ShopListing &listing)
    : shopID_(shopID)
    , hasSortBar_(!listing.isNewArrivals)
    , query_ { unlessEmpty(listing.categoryId), unlessEmpty(listing.keyword),
        listing.isNewArrivals ? "time" : SortTabView::FirstSort }
{
    setTitle(listing.title.isEmpty() ? "店内商品" : listing.title);
    setHidesTabBarWhenViewWillAppear(*this);
}

ShopProductsViewController::ShopProductsViewController(const QString &shopID, const QString &linkURL)
    : ShopProductsViewController(shopID, ShopListing::forLink(linkURL))
{
}

void ShopProductsViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), list_);
    list_->setDelegate(this);
    list_->tableView().setBackground(Palette::clear);
    list_->tableView().setSeparatorColor(Palette::clear);
    list_->refreshCoverView().waitingLabel().setText("载入中,请稍候...");
    if (hasSortBar_) {
        const Action<const QString &> sort(this, &ShopProductsViewController::sortTabViewDidSelectSort);
        list_->setSectionViews(0, make<SortTabView>(sort));
    }
    // The loader needs its callbacks and its list before the first load.
    setUpLoader();
    if (!shopID_.isEmpty())
        loader_.load();
}

void ShopProductsViewController::setUpLoader()
{
    // The cover for trying again appears only while nothing has loaded. If a later page fails, the
    // products already listed stay in view.
    const auto didFail = [this] {
        if (!loader_.hasContent())
            list_->showTapRefreshCover();
    };
    const auto didChange = [this] {
        if (loader_.isLoading() && loader_.hasMore())
            list_->moreFooterView().startWaiting();
    };
    loader_.setUp(
        *list_, { .failure = FailureCover::none(), .didFail = { this, didFail }, .didChange = { this, didChange } });
    loader_.attach(*list_);
    loader_.loadMoreAtEndOf(list_->tableView(), VLTMoreFooterView::Height);
}

void ShopProductsViewController::VLTableViewV2DidTrigger(ListTrigger trigger, VLTableViewV2 &)
{
    if (trigger == ListTrigger::Refresh)
        loader_.load();
    else
        loader_.loadMore();
}

void ShopProductsViewController::sortTabViewDidSelectSort(const QString &key)
{
    if (shopID_.isEmpty())
        return;
    // Set before load(), since the request reads its order from query_. The old rows are then
    // dropped and the list goes back to the top, so products in two orders never mix.
    query_.sortType = key;
    loader_.load();
    list_->clearDatas();
    showRows();
    list_->tableView().setContentOffset({});
}

void ShopProductsViewController::shopSearch(int page)
{
    constexpr int PageSize = 10;
    service_.searchInShop(
        shopID_, page, PageSize, query_, loader_.expect(this, &ShopProductsViewController::shopSearchDidLoad));
}

void ShopProductsViewController::shopSearchDidLoad(const VLSearchstore &page)
{
    // The server's name for the category replaces the title from the listing; without a usable one
    // the title stays.
    if (const QString name = page.current_category["categoryName"].text(); VLFunction::checkStringValid(name))
        setTitle(name);
    // An empty page sets the count to 0, and compage is then not touched. The count has to be set
    // before showRows, which asks the loader whether more follows.
    loader_.setPageCount(page.products.isEmpty() ? 0 : integerOf(page.compage->page_total));
    list_->appendDataArray<ShopProductCell>(page.products, { this, &ShopProductsViewController::openProduct });
    showRows();
    // Looks at the whole list and not just at this page, so an empty later page doesn't cover
    // earlier products. The button leaves this screen.
    if (list_->checkIfDatasClear()) {
        VLEmptyView::showFromView(
            *list_, "sousuolishi", "抱歉，没有找到符合条件的商品", { "重新搜索", { this, [this] { leave(); } } });
    }
}

void ShopProductsViewController::showRows()
{
    list_->setLoadMoreStyle(loader_.hasMore() ? LoadMoreStyle::ByTap : LoadMoreStyle::None);
    list_->refreshTable();
}

void ShopProductsViewController::openProduct(const Shared<Storeproduct> &product)
{
    // Clears the selection even when the product has no id and nothing opens.
    list_->deselectAllInSection(0, ui::Animated::Yes);
    if (!product->product_id.isEmpty())
        VLUIUtils::actionForLinkURL("product://pid=" + product->product_id, shopID_, LogPage::ShopProducts);
}
