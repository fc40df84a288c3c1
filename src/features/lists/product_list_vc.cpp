/*
 * Runs the screen of a product list: a table whose section header is the sort bar, with keywords
 * and shop above it and an empty result or a failure as its footer. The feed owns the query and
 * the products; this class starts it, reloads the table when a page comes, and passes sort, filter
 * and keyword changes back to it. Dragging up the list hides the navigation bar and the header,
 * and dragging back shows them. header_ is kept while it is hidden, so that it can return with the
 * bars.
 */
#include "features/lists/product_list_vc.h"

#include "base/notices.h"
#include "core/support/data.h"
#include "features/lists/list_favorites.h"
#include "features/lists/list_header.h"
#include "features/lists/list_suggestions.h"
#include "features/lists/list_title_view.h"
#include "features/lists/product_rows.h"
#include "features/lists/sort_bar.h"
#include "kit/refreshing/more_button_footer.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "shell/screens.h"
#include "ui/screens/navigation_controller.h"

using VLFunction::checkStringValid;

static constexpr double KeywordsShowSeconds = 2;

VLProductListVC::VLProductListVC(ProductListType type, const VLProductFilter &filter)
    : feed_(make<ProductFeed>(type, filter))
    , favorites_(make<ListFavorites>(*this, *feed_))
    , titleView_(make<ListTitleView>())
    , filterButton_(ui::barButton("筛选", { this, &VLProductListVC::filterButtonPressed }))
    , sortBar_(make<SortBar>(Action<>(this, &VLProductListVC::segmentedChange)))
{
    setHidesTabBarWhenViewWillAppear(*this);
    observe(refreshDataNotice, { this, &VLProductListVC::searchDidChange });
}

VLProductListVC::~VLProductListVC() = default;

void VLProductListVC::viewDidLoad()
{
    view().setBackground(Palette::white);
    buildNavigationItem();
    buildTable();
    // The corner buttons are added after the table and therefore lie over it.
    addCornerButton("productList_myfavor", 107, { favorites_.get(), &ListFavorites::showPanel });
    scrollToTopButton_ = &addCornerButton("productList_gotoTop", 56, { this, &VLProductListVC::scrollToTop });
    scrollToTopButton_->setHidden(true);

    // The loader needs its views and failure handling before the first request goes out.
    setUpLoader();
    feed_->start({ this, &VLProductListVC::pageDidLoad });
}

void VLProductListVC::viewWillAppear()
{
    // Another screen may have changed the bar in the meantime, so the state of this list is
    // applied again.
    setBarHidden(shouldHideNavigationBar_, ui::Animated::Yes);
}

void VLProductListVC::viewWillDisappear()
{
    if (suggestions_)
        suggestions_->stopEditing();
}

void VLProductListVC::buildNavigationItem()
{
    titleView_->on(ui::Tapped, { this, &VLProductListVC::openSearch });
    navigationItem().setTitleView(titleView_);
    // There is nothing to filter until the first page has come.
    filterButton_->setEnabled(false);
    navigationItem().setRight({ filterButton_ });
}

void VLProductListVC::buildTable()
{
    view().add(table_).setFrame(view().bounds());
    table_->setResizing(ui::FlexibleHeight);
    table_->setBackground(Palette::gridGround);
    table_->setSeparatorColor(Palette::clear);
    table_->setIndicators(false);
    table_->setAllowsSelection(false);
    table_->setDataSource(this);
    table_->setDelegate(this);
}

ui::Button &VLProductListVC::addCornerButton(const char *image, double fromBottom, Action<ui::Control &> tapped)
{
    constexpr double Side = 46;
    // The distance is measured to the upper edge: 56 leaves 10 below a button of 46, and 107
    // leaves 61, so the two buttons stand 5 apart.
    auto &button
        = view().add(make<ui::Button>(QRectF(view().width() - Side, view().height() - fromBottom, Side, Side)));
    button.setImage(image);
    button.setResizing(ui::FlexibleLeft | ui::FlexibleTop);
    button.on(ui::Tapped, std::move(tapped));
    return button;
}

void VLProductListVC::setUpLoader()
{
    // While a new query runs, the old rows stay in use.
    const auto wait
        = [this](ui::View &host) { return feed_->products().isEmpty() ? Waiting::spinner().show(host) : Action<>(); };
    const auto cover
        = [this](ui::View &, const VLModel &failure, Action<> retry) { return showFailure(failure, retry); };
    feed_->loader().setUp(view(),
        { .waiting = { wait },
            .failure = { .show = cover, .waitsItself = true },
            .toast = LoaderOptions::Toast::Always });
    feed_->loader().loadMoreAtEndOf(*table_, ProductRows::LoadMoreHeight);
}

void VLProductListVC::pageDidLoad(const ProductFeed::Page &page)
{
    const bool isEmpty = feed_->products().isEmpty();
    const bool hasCount = integerOf(page.totalCount) > 0;
    // This goes by the total and not by the rows, and only on the first page; a later page without
    // a total is no empty result.
    const bool foundNothing = page.isFirst && !hasCount;
    // A later page that brings no total leaves the title as it is.
    if (page.isFirst || hasCount)
        showTitle(page.totalCount);
    if (foundNothing)
        clearTop();
    // After the filter has been used the button stays enabled even without products, or the
    // customer could not loosen a filter that matches nothing.
    filterButton_->setEnabled(isHasFilter_ || !isEmpty);
    scrollToTopButton_->setHidden(isEmpty);

    table_->reload();
    // Passing null also takes away the footer that an earlier empty result or failure has left.
    table_->setFooterView(foundNothing ? makeEmptyResult() : nullptr);
    // An empty category still shows its hot keywords, but an empty search gets no header. This
    // comes after clearTop(), which would remove the new header.
    if (page.isFirst && !(feed_->isSearch() && foundNothing))
        showHeader(page);
    if (foundNothing)
        table_->setContentOffset({});
}

// In place of all that the former query has left. The sort bar stays within reach: another order may well come.
Action<> VLProductListVC::showFailure(const VLModel &failure, Action<> retry)
{
    // The products go first, because the table counts its rows from them when it reloads.
    feed_->dropProducts();
    clearTop();
    showTitle({});
    scrollToTopButton_->setHidden(true);

    // Measured only after clearTop(), which may have unfolded the sort bar.
    const auto room = make<ui::View>(QRectF({}, roomBelowSortBar()));
    table_->setFooterView(room);
    table_->reload();
    table_->setContentOffset({});
    FailureCover::picture().show(*room, failure, retry);
    // The returned action takes the cover away by removing the footer that holds it.
    return { this, [this] { table_->setFooterView(nullptr); } };
}

// The header belongs to the former query, and without rows nobody can drag the bars back.
void VLProductListVC::clearTop()
{
    keywordsTimer_.stop();
    // This has to be empty before the bars come back, since setShouldHideNavigationBar() would put
    // the old header into the table again.
    header_ = nullptr;
    setShouldHideNavigationBar(false);
    // Needed as well, because the call above returns early when the bars are already showing.
    table_->setHeaderView(nullptr);
}

void VLProductListVC::showTitle(const QString &totalCount)
{
    const VLProductFilter &filter = feed_->filter();
    // A reply may leave the category without a name; the title then falls back on the one the list
    // began with.
    const QString category = checkStringValid(filter.categoryName) ? filter.categoryName : filter.originalCategoryName;
    titleView_->showResult(feed_->isSearch() ? filter.keyWord : category, totalCount);
}

void VLProductListVC::showHeader(const ProductFeed::Page &page)
{
    const QString title = feed_->isSearch() ? "您是不是要找：" : "热搜商品";
    header_
        = make<ProductListHeader>(view().width(), ProductListHeader::Content { title, page.keywords, page.shopInfo },
            Action<const QString &>(this, &VLProductListVC::keywordClick));
    // With the bars hidden the header is only stored, and setShouldHideNavigationBar() installs it
    // when they return.
    if (shouldHideNavigationBar_)
        return table_->setContentOffset({});
    table_->setHeaderView(header_);

    // A new result is read from its beginning, but keywords that have gone don't come back.
    keywordsTimer_.stop();
    // With a keyword strip of 104, an offset of 300 goes to 104, just past the words, while an
    // offset of 20 leaves them in view until the timer runs out. Without keywords the height is 0,
    // so at the top no timer starts.
    if (table_->contentOffset().y() >= header_->keywordsHeight())
        table_->setContentOffset(table_->nearestRest({ 0, header_->keywordsHeight() }));
    else
        keywordsTimer_.once(KeywordsShowSeconds, { this, &VLProductListVC::hideKeywords });
}

void VLProductListVC::hideKeywords()
{
    // The timer is stopped whenever header_ is dropped, so there is a header here.
    ui::animate(0.4, [this] { table_->setContentOffset(table_->nearestRest({ 0, header_->keywordsHeight() })); });
}

QSizeF VLProductListVC::roomBelowSortBar() const
{
    // A footer of this size fills the table exactly when only the sort bar lies above it.
    return { table_->width(), table_->height() - sortBar_->wantedHeight() };
}

Ref<ui::View> VLProductListVC::makeEmptyResult()
{
    const QSizeF size = roomBelowSortBar();
    return feed_->isSearch() ? emptyResults_.ofSearch(size) : EmptyResults::ofCategory(size);
}

void VLProductListVC::segmentedChange()
{
    const SortType sortType = sortBar_->sortTypeAfterTap(feed_->sortType(), feed_->isSearch());
    sortBar_->showDirectionOf(sortType);
    // Nothing loaded and nothing on the way means that the last request failed. A tap on the same
    // order then serves as another try.
    const bool hasFailed = !feed_->loader().hasContent() && !feed_->loader().isLoading();
    if (sortType != feed_->sortType() || hasFailed)
        feed_->setSortType(sortType);
    log(LogEvent::SortList, { .special = getPageLogOthers(), .others = "tab=" + sortBar_->selectedName() });
}

void VLProductListVC::filterButtonPressed()
{
    showProductListFilter(feed_->filter(), feed_->isSearch() ? FilteredList::Search : FilteredList::Category, this);
    log(LogEvent::OpenFilter, { .special = getPageLogOthers() });
}

void VLProductListVC::didFinishingSaveFilter(const VLProductFilter &filter)
{
    // Set after cleaning too, so the filter button remains usable once the panel has been applied.
    isHasFilter_ = true;
    // A filtered list goes without the top adverts; didCleanFilter() brings them back.
    feed_->setFilter(filter, ProductFeed::TopAdverts::LeftOut);
}

void VLProductListVC::didCleanFilter(const VLProductFilter &filter)
{
    isHasFilter_ = true;
    feed_->setFilter(filter, ProductFeed::TopAdverts::Shown);
}

QString VLProductListVC::searchWords() const
{
    // For a category this is the name the list began with, not one that a filter has led to since.
    return feed_->isSearch() ? feed_->filter().keyWord : feed_->filter().originalCategoryName;
}

void VLProductListVC::openSearch()
{
    push(screens().searchFromList(searchWords()));
}

void VLProductListVC::beginSuggesting()
{
    log(LogEvent::EditListTitle, { .special = getPageLogOthers() });
    editTitle(searchWords());
}

void VLProductListVC::clearTextAndReSearch()
{
    editTitle({});
}

void VLProductListVC::editTitle(const QString &text)
{
    // Built on the first edit and used again afterwards, so its actions have to fit every later
    // query.
    if (!suggestions_) {
        suggestions_ = make<ListSuggestions>(titleView_->bounds(), view(),
            ListSuggestions::Actions {
                .picked
                = { this, [this](const SearchQuery &query) { openResults(query, "suggest=" + query.keyword); } },
                .entered = { this, [this](const SearchQuery &query) { openResults(query, {}); } },
                .didEnd = { this, [this] { navigationItem().setTitleView(titleView_); } },
            });
    }
    // The field sits in the navigation bar, so the bar must be visible before the typing starts.
    setShouldHideNavigationBar(false);
    // The field has to be in the bar before beginEditing() gives it the focus. didEnd later puts
    // the usual title back.
    navigationItem().setTitleView(suggestions_);
    suggestions_->beginEditing(text);
}

void VLProductListVC::openResults(const SearchQuery &query, const QString &logOthers)
{
    // The results open through a link, and the query of this list stays as it was. Only a picked
    // hint is logged as a suggestion.
    VLUIUtils::actionForLinkURL(
        query.link(), getPageLogOthers(), feed_->logPage(), { .logOthers = logOthers, .filter = query.filter() });
}

void VLProductListVC::searchDidChange(const Value &keyword)
{
    // The new search drops the filter, so the filter button depends on the products again.
    isHasFilter_ = false;
    if (checkStringValid(keyword.text()))
        feed_->searchFor(keyword.text());
}

void VLProductListVC::keywordClick(const QString &keyword)
{
    QString link;
    if (checkStringValid(keyword)) {
        feed_->searchFor(keyword);
        link = "search://key=" + keyword;
    }
    // Logged after the search has begun, so the page and its details already name the new keyword.
    // hotKeywordClick() logs first and names the category that was left.
    log(LogEvent::Search, { .special = getPageLogOthers(), .addition = link, .others = "hotkey=" + keyword });
}

void VLProductListVC::configHotKeywordsViewWithHotKeywords(const QStringList &keywords)
{
    if (keywords.isEmpty())
        return;
    header_ = make<ProductListHeader>(view().width(), ProductListHeader::Content { "热搜商品", keywords, {} },
        Action<const QString &>(this, &VLProductListVC::hotKeywordClick));
    header_->setBackground(Palette::page);
    // These keywords stay in view: the timer of the former header is stopped and no new one
    // starts.
    keywordsTimer_.stop();
    if (!shouldHideNavigationBar_)
        table_->setHeaderView(header_);
}

void VLProductListVC::hotKeywordClick(const QString &keyword)
{
    if (!checkStringValid(keyword))
        return;
    if (!feed_->isSearch())
        log(LogEvent::Search, { .special = getPageLogOthers(), .addition = "search://key=" + keyword });
    feed_->searchFor(keyword);
}

void VLProductListVC::showLoadMoreView()
{
    table_->setFooterView(make<MoreButtonFooter>(100, Action<>(this, [this] { feed_->loader().loadMore(); })));
}

void VLProductListVC::productItemViewDidSelected(ProductItemView &tile)
{
    VLUIUtils::actionForLinkURL("product://pid=" + tile.info()->vl_id, { .extraInfo = tile.info()->extraInfo() });
}

void VLProductListVC::productItemViewDidClickedFavorButton(ProductItemView &tile)
{
    favorites_->toggle(tile);
}

int VLProductListVC::numberOfRows(ui::TableView &, int)
{
    // The rows are worked out anew from the feed at each call, so the table must be reloaded
    // whenever the products change.
    return ProductRows { feed_->products() }.count();
}

double VLProductListVC::heightForRow(ui::TableView &, ui::IndexPath path)
{
    return ProductRows { feed_->products() }.height(path);
}

Ref<ui::TableCell> VLProductListVC::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    // The last row for loading more has its own reuse name, so its plain cell never mixes with
    // those that hold tiles.
    if (ProductRows { feed_->products() }.isLoadMore(path))
        return table.reuse<ui::TableCell>("end", [](ui::TableCell &cell) { cell.setBackground(Palette::clear); });
    const auto cell = table.reuse<VLProductListCell>("products");
    cell->updateView(feed_->products(), path.row, this);
    return cell;
}

double VLProductListVC::heightForHeader(ui::TableView &, int)
{
    // The height changes when the sort bar folds, and the table takes it up on the next reload.
    return sortBar_->wantedHeight();
}

Ref<ui::View> VLProductListVC::viewForHeader(ui::TableView &, int)
{
    return sortBar_;
}

void VLProductListVC::willBeginDragging(ui::ScrollView &)
{
    if (suggestions_)
        suggestions_->stopEditing();
    // The starting point for didScroll(); a stale value could turn the first movement the wrong
    // way.
    draggedOffset_ = table_->contentOffset().y();
}

void VLProductListVC::didScroll(ui::ScrollView &)
{
    // Scrolling of any kind cancels the timer, so the keywords are not pulled away from under the
    // customer.
    keywordsTimer_.stop();
    if (!table_->isDragging())
        return;
    const double offset = table_->contentOffset().y();
    const double before = std::exchange(draggedOffset_, offset);
    // From 120 to 150 the bars hide, from 150 to 140 they show. An offset of exactly 0 or one that
    // has not changed gives no direction and is passed over.
    if (offset != 0 && offset != before)
        setShouldHideNavigationBar(offset > before);
}

void VLProductListVC::setShouldHideNavigationBar(bool hides)
{
    // Dragging calls this with each step, so only a real change may start the animations.
    if (std::exchange(shouldHideNavigationBar_, hides) == hides)
        return;
    setBarHidden(hides, ui::Animated::Yes);
    ui::animate(0.2, [&] {
        table_->setHeaderView(hides ? nullptr : header_);
        sortBar_->setCollapsed(hides);
        table_->reload();
        // The layout is forced inside the block so that the new row and header positions take part
        // in the animation.
        table_->layoutNow();
    });
}

void VLProductListVC::scrollToTop()
{
    // The header returns first, since it shifts the rows that the scrolling aims at.
    setShouldHideNavigationBar(false);
    table_->scrollRowToTop({}, ui::Animated::Yes);
    log(LogEvent::ScrollToTop);
}

LogPageEntry VLProductListVC::logPageEntry() const
{
    return { feed_->logPage() };
}

LogPageData VLProductListVC::logPageData() const
{
    return { feed_->logPage(), getPageLogOthers() };
}

void VLProductListVC::log(LogEvent event, const UserOperateLog::Details &details) const
{
    UserOperateLog::addUserOperate(feed_->logPage(), event, details);
}

QString VLProductListVC::getPageLogOthers() const
{
    const VLProductFilter &filter = feed_->filter();
    QStringList parts;
    // Only null fields are left out: a keyword that is empty but not null still gives "keyword=".
    // With both set the result reads like "keyword=tea#cid=12".
    if (!filter.keyWord.isNull())
        parts += "keyword=" + filter.keyWord;
    if (!filter.categoryId.isNull())
        parts += "cid=" + filter.categoryId;
    return parts.join('#');
}
