/*
 * Turns a query into one growing list of products. A change of order, filter or keyword ends in
 * restart(), and the loader then calls requestPage() for each page. The early pages in the default
 * order fetch their adverts first and the products after them; the other pages go straight to the
 * products. Both kinds of reply meet in pageDidLoad(), which updates the filter and the products
 * before it tells the listener, so the listener can read both.
 */
#include "features/lists/product_feed.h"

#include "base/notices.h"
#include "core/support/data.h"
#include "kit/products/product_item_view.h"

using VLFunction::checkStringValid;

static constexpr int PageSize = 10;
static constexpr int PagesWithAdverts = 5;
static constexpr int SearchAdverts = 6;
static constexpr int CategoryAdverts = 10;

// Adverts fill whole rows.
static Records<CommonProduct> pairsOf(const Records<CommonProduct> &adverts)
{
    // Whole-number division drops an odd advert: five give four, and a single one gives none.
    return adverts.first(adverts.size() / 2 * 2);
}

// The id comes separately because the current category and its parents keep it in different
// fields.
static Shared<VLCategoryPathModel> pathModelOf(const CommonCurrentCat &category, const QString &catId)
{
    VLCategoryPathModel model;
    model.name = category.Name;
    model.catPath = category.CatPath;
    model.catId = catId;
    model.classCode = category.ClassCode;
    model.guanId = category.guan_id;
    model.catePathId = category.vl_id;
    return Shared<VLCategoryPathModel>::create(model);
}

ProductFeed::ProductFeed(ProductListType type, const VLProductFilter &filter)
    : type_(type)
    , filter_(filter)
{
    filter_.originalCategoryId = filter_.categoryId;
    observe(favorFinishedNotice, { this, &ProductFeed::favorDidFinish });
}

void ProductFeed::start(Action<const Page &> didLoad)
{
    didLoad_ = std::move(didLoad);
    restart();
}

void ProductFeed::setSortType(SortType sortType)
{
    sortType_ = sortType;
    restart();
}

void ProductFeed::setFilter(const VLProductFilter &filter, TopAdverts topAdverts)
{
    filter_ = filter;
    topAdverts_ = topAdverts;
    restart();
}

void ProductFeed::searchFor(const QString &keyword)
{
    // The type has to change first, since setFilter() restarts at once and restart() picks the
    // parameters by it.
    type_ = ProductListType::Search;
    VLProductFilter filter;
    filter.keyWord = keyword;
    setFilter(filter, TopAdverts::Shown);
}

void ProductFeed::restart()
{
    // The order is kept outside the filter, so it outlives a filter that is replaced as a whole.
    filter_.sortType = sortType_;
    const QByteArray query = formBody(isSearch() ? filter_.searchParams() : filter_.categoryParams());
    // The same query is dropped only while its first page is still on the way. Once that has come
    // or failed, asking again loads anew.
    if (std::exchange(query_, query) == query && loader_.isLoadingFirstPage())
        return;
    // Adverts still waiting for a page of the former query must not slip into the new one.
    adverts_.reset();
    loader_.load();
}

void ProductFeed::requestPage(int page)
{
    // Adverts that are already here are not asked for again, for instance when the products of the
    // same page have to be requested a second time.
    const bool wantsAdverts = sortType_ == SortType::Default && page <= PagesWithAdverts && !adverts_;
    if (!wantsAdverts || !requestAdverts(page))
        requestProducts(page);
}

// False if there is nothing to advertise for.
bool ProductFeed::requestAdverts(int page)
{
    const QString &topic = isSearch() ? filter_.keyWord : filter_.categoryId;
    if (!checkStringValid(topic))
        return false;

    const VLAdsService::AdsAction done = loader_.step(this, &ProductFeed::advertsDidLoad);
    if (isSearch())
        adsService_.requestForAdsInSearchWithKeyword(topic, { page, SearchAdverts }, done);
    else if (VLFunction::isCategoryIDBook(topic))
        adsService_.requestForAdsInCategoryForBooksWithCategoryId(topic, { page, CategoryAdverts }, done);
    else
        adsService_.requestForAdsInCategoryWithCategoryId(topic, { page, CategoryAdverts }, done);
    return true;
}

void ProductFeed::advertsDidLoad(const VLADList &reply)
{
    // Even an empty reply gives this a value, which marks the adverts of this page as asked for.
    adverts_ = reply; // A failure has none.
    requestProducts(loader_.page());
}

void ProductFeed::requestProducts(int page)
{
    if (isSearch())
        searchService_.getSearchProductListWith(
            filter_, page, PageSize, loader_.expect(this, &ProductFeed::searchDidLoad));
    else
        categoryService_.getProductListWith(
            filter_, page, PageSize, loader_.expect(this, &ProductFeed::categoryDidLoad));
}

void ProductFeed::searchDidLoad(const VLSearch &reply)
{
    pageDidLoad(reply, reply.search_relate_keywords, reply.shopInfo);
}

void ProductFeed::categoryDidLoad(const VLCategory &reply)
{
    QStringList keywords;
    for (const auto &hot : reply.category_hot_keywords)
        keywords.append(hot->keywords);
    pageDidLoad(reply, keywords, {});
}

void ProductFeed::pageDidLoad(const ProductListPage &reply, const QStringList &keywords, const Value &shopInfo)
{
    if (loader_.isFirstPage()) {
        takeCategoryPath(reply);
        filter_.categoryName = reply.currentCat->ClassName;
        // Set by the first category reply, and kept when a later page names another category.
        if (!isSearch() && filter_.originalCategoryName.isNull())
            filter_.originalCategoryName = filter_.categoryName;
        products_.clear();
    }
    // Taking the adverts out leaves none behind, so the next page asks for its own.
    append(reply.products, std::exchange(adverts_, {}).value_or(VLADList()));
    loader_.setPageCount(integerOf(reply.pageInfo->page_total));
    didLoad_({ loader_.isFirstPage(), reply.pageInfo->total_num, keywords, shopInfo });
}

void ProductFeed::append(const Records<CommonProduct> &products, const VLADList &adverts)
{
    // A page without products adds no adverts either, so adverts alone never make the list look
    // filled.
    if (products.isEmpty())
        return;
    if (topAdverts_ == TopAdverts::Shown)
        products_ += pairsOf(adverts.productsTop);
    // Ten products with five middle and two bottom adverts add 16 entries: 10, 4 and 2.
    products_ += products + pairsOf(adverts.products) + pairsOf(adverts.productsBottom);
}

// The filter panel shows where the list lies, and where it lay at first.
void ProductFeed::takeCategoryPath(const ProductListPage &reply)
{
    // Once a reply has come without a category name, this stays false and later replies no longer
    // touch the path.
    hasCategory_ = hasCategory_ && !reply.currentCat->Name.isNull();
    if (!hasCategory_)
        return;

    VLProductFilter::Categories &path = filter_.categories;
    path.current = pathModelOf(*reply.currentCat, reply.currentCat->CatID);
    if (!reply.parrentCat.isEmpty())
        path.parent = pathModelOf(*reply.parrentCat.last(), reply.parrentCat.last()->category_id);
    // The first path is also kept as the origin; later replies move only the current one.
    if (std::exchange(isFirstCategory_, false)) {
        path.oricurrent = path.current;
        path.oriparent = path.parent;
    }
}

// Tiles look after their own products, but most products have no tile at the moment.
void ProductFeed::favorDidFinish(const Value &news)
{
    // The search goes on after a match, because a product can be in the list twice, as an advert
    // and as a find.
    for (const auto &product : std::as_const(products_)) {
        if (product->vl_id == news[0].text())
            product.edit().is_wished = news[1].text();
    }
}
