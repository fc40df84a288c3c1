/*
 * Feeds ProductFeed with scripted pages and adverts and checks the order of the resulting list and
 * the pages that were asked for. Products and adverts come from separate requests, and the feed
 * weaves them into one list of ids that shown() returns as text. shown() waits until loading has
 * ended, so it also serves as the pause between steps. Replies are queued before start() or before
 * the change that sends the next request, and are used up in that order.
 */
#include "features/lists/product_feed.h"

#include "core/support/data.h"
#include "support/service_test.h"

namespace {

// "a b" as a list of products with those ids.
Value productsNamed(const QString &ids)
{
    QList<Value> products;
    // Skipping empty parts makes "" an empty list; otherwise it would become one product without
    // an id.
    for (const QString &id : ids.split(' ', Qt::SkipEmptyParts))
        products.append(Value::dictionary({ { "id", id } }));
    return Value::list(products);
}

QByteArray pageOf(const QString &ids, int pageCount)
{
    // The total stays at 99 whatever the page holds, so it is page_count that tells these tests'
    // feeds where the list ends.
    return R"({"errorCode":0,"page":{"total":99,"page_count":)" + QByteArray::number(pageCount) + R"(},"products":)"
        + productsNamed(ids).json() + '}';
}

QByteArray advertsOf(const QString &top, const QString &normal, const QString &bottom)
{
    return Value::dictionary({ { "errorCode", 0 }, { "products_t", productsNamed(top) },
                                 { "products", productsNamed(normal) }, { "products_b", productsNamed(bottom) } })
        .json();
}

class ProductFeedTest : public ServiceTest {
protected:
    void start(ProductListType type, const QString &keyword, const QString &categoryId = {})
    {
        VLProductFilter filter;
        filter.keyWord = keyword;
        filter.categoryId = categoryId;
        feed = make<ProductFeed>(type, filter);
        // The loader needs its host before start() sends the first request. Waiting and failure
        // views and toasts are turned off, because the host is a bare view on no screen.
        feed->loader().setUp(*host,
            { .waiting = Waiting::none(), .failure = FailureCover::none(), .toast = LoaderOptions::Toast::Never });
        feed->start({});
    }

    // The ids in the list, once its page has come.
    QString shown() const
    {
        EXPECT_TRUE(eventually([this] { return !feed->loader().isLoading(); }));
        QStringList ids;
        for (const auto &product : feed->products())
            ids += product->vl_id;
        return ids.join(' ');
    }

    QString pagesAsked(const QString &action) const
    {
        QString pages;
        // The page numbers are joined without a separator, so "122" means page 1, page 2 and page
        // 2 again. This stays clear as long as pages have one digit.
        for (const auto &request : sent(action))
            pages += request.value("page");
        return pages;
    }

    const Ref<ui::View> host = make<ui::View>();
    Ref<ProductFeed> feed;
};

}

TEST_F(ProductFeedTest, advertsComeInPairsAroundThePage)
{
    // Adverts are used in pairs, and an odd one is dropped: three at the top give t1 t2, five
    // normal ones give n1 to n4, and a single one gives nothing. An empty page shows no adverts
    // either, and a failed advert request leaves the products as they are.
    const struct {
        QByteArray adverts;
        QString products;
        QString shown;
    } cases[] = {
        { advertsOf("t1 t2 t3", "n1 n2 n3 n4 n5", "b1 b2"), "1 2 3", "t1 t2 1 2 3 n1 n2 n3 n4 b1 b2" },
        { advertsOf("t1", "n1", "b1"), "1 2", "1 2" },
        { advertsOf("t1 t2", "n1 n2", ""), "", "" },
        { R"({"errorCode":7})", "1 2", "1 2" },
    };
    for (const auto &each : cases) {
        shop.on("ad_cpc").body(each.adverts);
        shop.on("all_search").body(pageOf(each.products, 1));
        start(ProductListType::Search, "茶");
        EXPECT_EQ(shown(), each.shown);
    }

    shop.on("ad_cpc").body(advertsOf("t1 t2", "n1 n2", "")).always();
    shop.on("all_search").body(pageOf("1", 1)).always();
    // Leaves out the top pair for this query only: the search for another word below brings t1 t2
    // back.
    feed->setFilter(feed->filter(), ProductFeed::TopAdverts::LeftOut);
    EXPECT_EQ(shown(), "1 n1 n2");
    feed->searchFor("咖啡");
    EXPECT_EQ(shown(), "t1 t2 1 n1 n2");
}

TEST_F(ProductFeedTest, onlyTheFirstFivePagesOfTheDefaultOrderAskForAdverts)
{
    shop.on("list_category").body(pageOf("1", 7)).always();
    start(ProductListType::Category, {}, "1100");
    // Nine rounds for seven pages, with two calls in a round. The second call comes while a page
    // is loading and the last rounds come after the end; neither may send a request, or the digits
    // checked below would repeat or go on.
    for (int attempt = 0; attempt < 9; ++attempt) {
        shown();
        feed->loader().loadMore();
        feed->loader().loadMore();
    }
    feed->setSortType(SortType::MostSold);
    EXPECT_EQ(shown(), "1");
    // Seven pages, then page 1 again for the new order. Adverts stop after page 5, and the order
    // by sales asks for none.
    EXPECT_EQ(pagesAsked("list_category"), "12345671");
    EXPECT_EQ(pagesAsked("ad_cpc"), "12345");
    EXPECT_EQ(lastRequest("ad_cpc").value("position"), "201");

    // Makes 1100 count as a book category, which changes the advert position from 201 to 206.
    VLFunction::refreshBookCategoryList({ "1100" });
    feed->setSortType(SortType::Default);
    shown();
    EXPECT_EQ(lastRequest("ad_cpc").value("position"), "206");
}

TEST_F(ProductFeedTest, aFailedPageIsAskedForAgainAndKeepsItsAdverts)
{
    shop.on("ad_cpc").body(advertsOf("", "", ""));
    shop.on("ad_cpc").body(advertsOf("", "n1 n2", ""));
    shop.on("all_search").body(pageOf("1 2", 2));
    shop.on("all_search").status(500);
    shop.on("all_search").body(pageOf("3 4", 2));
    start(ProductListType::Search, "茶");
    // Round one shows page 1 and asks for page 2, which fails. Round two still shows "1 2" and
    // asks again. Round three has page 2 with the adverts that arrived before the failure:
    // products were asked for as 1, 2, 2, but adverts only as 1, 2.
    for (const QString expected : { "1 2", "1 2", "1 2 3 4 n1 n2" }) {
        EXPECT_EQ(shown(), expected);
        feed->loader().loadMore();
    }
    EXPECT_EQ(pagesAsked("all_search"), "122");
    EXPECT_EQ(pagesAsked("ad_cpc"), "12");
}

TEST_F(ProductFeedTest, aNewQueryNeverShowsWhatComesLateForTheOldOne)
{
    // The late answer may be the adverts or the products, so each is held back in turn. It is
    // released after the new query has begun, and must neither appear in the list nor disturb the
    // paging to new2.
    for (const QString action : { "ad_cpc", "all_search" }) {
        shop.clearFaults();
        shop.on("all_search").where("sort_type", "sales_1").where("page", "1").body(pageOf("new1", 2));
        shop.on("all_search").where("sort_type", "sales_1").where("page", "2").body(pageOf("new2", 2));
        auto late = shop.on(action).hold();
        start(ProductListType::Search, "茶");
        // The request must have reached the server before the order changes, or there would be no
        // old answer to come late.
        ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));

        feed->setSortType(SortType::MostSold);
        late.release();
        EXPECT_EQ(shown(), "new1");
        feed->loader().loadMore();
        EXPECT_EQ(shown(), "new1 new2");
    }
}

TEST_F(ProductFeedTest, withoutAKeywordTheProductsAreAskedForAtOnce)
{
    shop.on("all_search").body(pageOf("1", 1));
    start(ProductListType::Search, "", "1100");
    EXPECT_EQ(shown(), "1");
    // Adverts are chosen by keyword here, so a search by category alone must not ask or wait for
    // them.
    EXPECT_EQ(pagesAsked("ad_cpc"), "");
}

TEST_F(ProductFeedTest, theFilterRemembersWhereTheListLayAtFirst)
{
    start(ProductListType::Category, {}, "1100");
    shown();
    // A copy, so that the feed sees the new category only through setFilter.
    VLProductFilter narrowed = feed->filter();
    narrowed.categoryId = "1102";
    feed->setFilter(narrowed, ProductFeed::TopAdverts::Shown);
    shown();

    const VLProductFilter &filter = feed->filter();
    // The original category stays that of the first load, 1100, after the list has narrowed to
    // 1102. The current category and its parent follow the move, which gives the filter panel both
    // a place to return to and the path down to where the list is now.
    EXPECT_EQ(filter.originalCategoryId, "1100");
    EXPECT_EQ(filter.originalCategoryName, "潮流女装");
    EXPECT_EQ(filter.categories.oricurrent->name, "潮流女装");
    EXPECT_EQ(filter.categories.current->name, "连衣裙");
    EXPECT_EQ(filter.categories.parent->catId, "1100");
}
