#pragma once

#include "core/logs/user_operate_log.h"
#include "services/content/ads_service.h"
#include "services/search/category_service.h"
#include "services/search/product_filter.h"
#include "services/search/search_service.h"
#include "shell/loading/loader.h"

enum class ProductListType { Category = 0, Search = 1 };

// What a product list shows: its query, and the pages that have come for it, with their adverts merged in.
// After a change of the query the old products stay until the first new page replaces them.
class ProductFeed : public Object {
public:
    // What a page brings besides its products.
    struct Page {
        bool isFirst;
        QString totalCount;
        QStringList keywords; // Related to the search, or hot in the category.
        Value shopInfo;
    };
    enum class TopAdverts { Shown, LeftOut };

    ProductFeed(ProductListType type, const VLProductFilter &filter);

    Loader &loader() { return loader_; } // To be set up before the start.
    void start(Action<const Page &> didLoad);
    void dropProducts() { products_.clear(); }

    // Each of these begins a new query.
    void setSortType(SortType sortType);
    void setFilter(const VLProductFilter &filter, TopAdverts topAdverts);
    void searchFor(const QString &keyword); // Drops the filter, and keeps the order.

    bool isSearch() const { return type_ == ProductListType::Search; }
    LogPage logPage() const { return isSearch() ? LogPage::SearchResults : LogPage::CategoryProducts; }
    SortType sortType() const { return sortType_; }
    const VLProductFilter &filter() const { return filter_; }
    const Records<CommonProduct> &products() const { return products_; }

private:
    void restart();
    void requestPage(int page);
    bool requestAdverts(int page);
    void advertsDidLoad(const VLADList &reply);
    void requestProducts(int page);
    void searchDidLoad(const VLSearch &reply);
    void categoryDidLoad(const VLCategory &reply);
    void pageDidLoad(const ProductListPage &reply, const QStringList &keywords, const Value &shopInfo);
    void append(const Records<CommonProduct> &products, const VLADList &adverts);
    void takeCategoryPath(const ProductListPage &reply);
    void favorDidFinish(const Value &news);

    ProductListType type_;
    VLProductFilter filter_;
    SortType sortType_ = SortType::Default;
    TopAdverts topAdverts_ = TopAdverts::Shown;
    bool hasCategory_ = true; // Until a reply lies in none.
    bool isFirstCategory_ = true;
    QByteArray query_; // As last asked for.

    Action<const Page &> didLoad_;
    Records<CommonProduct> products_;
    std::optional<VLADList> adverts_; // Of the next page, once they have been asked for.
    Loader loader_ { this, &ProductFeed::requestPage };
    VLAdsService adsService_;
    VLSearchService searchService_;
    VLCategoryService categoryService_;
};
