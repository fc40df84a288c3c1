/*
 * Declares the screen that lists products from a ProductFeed. One object serves as the table's
 * data source, scroll delegate, tile delegate and filter delegate, so taps, drags and filter
 * changes all arrive here as callbacks. A page of the feed comes in through pageDidLoad(), a
 * failure goes through showFailure() together with its retry, and the title, header and empty
 * result each have a method of their own. The feed, the favourites and the bars are fixed for the
 * screen's life, while the header, the suggestions and the corner button can be put in later.
 */
#pragma once

#include "base/clock.h"
#include "core/logs/user_operate_log.h"
#include "features/lists/empty_results.h"
#include "features/lists/filter/product_list_filter.h"
#include "features/lists/product_feed.h"
#include "kit/products/product_item_view.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// Forward declarations are enough for what is only held by Ref or passed by reference. ProductFeed
// needs its full header, because its nested type Page can't be declared from outside.
class ListFavorites;
class ListSuggestions;
class ListTitleView;
class ProductListHeader;
class SortBar;
struct SearchQuery;

// What a search has found, or what a category holds. The bars give way while the customer drags down the list.
class VLProductListVC : public ui::ViewController,
                        public ForAnybody,
                        public ui::TableDataSource,
                        public ui::ScrollDelegate,
                        public ProductItemViewDelegate,
                        public VLProductListFilterDelegate,
                        public UserOperateLogPageSource {
public:
    // Must set feed_, favorites_, titleView_, filterButton_ and sortBar_ in its initialiser list,
    // since they are const and have no initialiser below. They are built in the order of their
    // declaration, whatever the order of that list.
    VLProductListVC(ProductListType type, const VLProductFilter &filter);
    ~VLProductListVC() override;

    // Ways of searching on, and of paging, that the list doesn't offer by itself.
    void beginSuggesting(); // The title becomes a field that holds the list's words.
    void clearTextAndReSearch(); // The same, empty.
    void researchBtnPressed() { leave(); }
    void configHotKeywordsViewWithHotKeywords(const QStringList &keywords); // In place of the header.
    void showLoadMoreView();
    // Works from construction on, as table_ is made by its own initialiser and doesn't wait for
    // viewDidLoad().
    void hideLoadMoreView() { table_->setFooterView(nullptr); }

private:
    // Private overrides: the framework and the delegating views still reach them through the base
    // classes, but nobody can call them on this class directly.
    void viewDidLoad() override;
    void viewWillAppear() override;
    void viewWillDisappear() override;
    void buildNavigationItem();
    void buildTable();
    void setUpLoader();
    ui::Button &addCornerButton(const char *image, double fromBottom, Action<ui::Control &> tapped);

    // What has come.
    void pageDidLoad(const ProductFeed::Page &page);
    Action<> showFailure(const VLModel &failure, Action<> retry);
    void clearTop();
    void showTitle(const QString &totalCount);
    void showHeader(const ProductFeed::Page &page);
    void hideKeywords();
    QSizeF roomBelowSortBar() const;
    Ref<ui::View> makeEmptyResult();

    // New queries.
    void segmentedChange();
    void filterButtonPressed();
    void didFinishingSaveFilter(const VLProductFilter &filter) override;
    void didCleanFilter(const VLProductFilter &filter) override;
    void openSearch();
    void searchDidChange(const Value &keyword);
    void keywordClick(const QString &keyword);
    void hotKeywordClick(const QString &keyword);
    QString searchWords() const;
    void editTitle(const QString &text);
    void openResults(const SearchQuery &query, const QString &logOthers);

    void productItemViewDidSelected(ProductItemView &tile) override;
    void productItemViewDidClickedFavorButton(ProductItemView &tile) override;

    // The table.
    int numberOfRows(ui::TableView &, int) override;
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    double heightForHeader(ui::TableView &, int) override;
    Ref<ui::View> viewForHeader(ui::TableView &, int) override;

    void willBeginDragging(ui::ScrollView &) override;
    void didScroll(ui::ScrollView &) override;
    void setShouldHideNavigationBar(bool hides);
    void scrollToTop();

    LogPageEntry logPageEntry() const override;
    LogPageData logPageData() const override;
    void log(LogEvent event, const UserOperateLog::Details &details = {}) const;
    QString getPageLogOthers() const;

    // The const is on the reference, not on the feed. A new query therefore has to go through this
    // same object, and whatever holds on to it stays valid.
    const Ref<ProductFeed> feed_;
    const Ref<ListFavorites> favorites_;
    bool isHasFilter_ = false; // Then the filter must stay within reach, even if it has left nothing.

    const Ref<ListTitleView> titleView_;
    const Ref<ui::Button> filterButton_;
    const Ref<SortBar> sortBar_;
    const Ref<ui::TableView> table_ = make<ui::TableView>();
    // Unlike the views above, these three have no initialiser and aren't const. Test them before
    // use, since nothing may be there yet.
    Ref<ProductListHeader> header_;
    Ref<ListSuggestions> suggestions_;
    Ref<ui::Button> scrollToTopButton_;
    EmptyResults emptyResults_;

    Timer keywordsTimer_;
    double draggedOffset_ = 0;
    bool shouldHideNavigationBar_ = false;
};
