/*
 * Checks the searches, the category lists and the filters that narrow them. Two ways of describing
 * a query run through the tests, VLProductFilter and Merchandise, and shared string constants hold
 * the parameters that several requests have in common. The wire tests compare exact text, so the
 * order of parameters counts as well. The remaining tests follow results from one service into the
 * next, or give both search services the same prepared reply.
 */
#include "services/search/category_service.h"
#include "services/search/filter_service.h"
#include "services/search/merchandise.h"
#include "services/search/product_filter.h"
#include "services/search/search_service.h"
#include "services/wire_test.h"

// Fills the filter with values that are easy to get wrong: a keyword that needs encoding, a
// category of -1, an empty but not null lowest price, and flags of "0", which must be sent and not
// taken as unset. Brands and attributes are pairs, and requests use the brand's id 4 and the
// attribute with its value, as in 12:120.
static VLProductFilter fullFilter()
{
    VLProductFilter filter;
    filter.keyWord = "a&b=c 100%";
    filter.categoryId = "-1";
    filter.sortType = SortType::Cheapest;
    filter.brand = { "4", "南枝" };
    filter.attributeDict = { { "12", { "12", "120" } }, { "15", { "15", "150" } } };
    filter.lowestPrice = "";
    filter.highestPrice = "500";
    filter.shopType = "2";
    filter.cityId = "111";
    filter.isPromo = filter.isOutlets = filter.preSale = "1";
    filter.isStock = filter.isVeloraSale = "0";
    return filter;
}

// Null and empty prices differ: null means not set, while an empty text can be sent as "lowp=".
static VLProductFilter priceFilter(const QString &lowest, const QString &highest)
{
    VLProductFilter filter;
    filter.lowestPrice = lowest;
    filter.highestPrice = highest;
    return filter;
}

// The end that full searches and category lists share. shop_type is left out because the search
// sends it before this part and the category list does not send it. The brackets of att[] are
// percent-encoded, the colon between attribute and value is not.
static const QString filterEnd = "&att%5B%5D=12:120&att%5B%5D=15:150&is_promo=1&is_stock=0&is_outlets=1"
                                 "&is_velorasale=0&city=111&is_presale=1&img_size=b";

// The second value has no attribute.
static const Merchandise fullMerchandise { "3", "2", "20", "sales_1", "4", "10", "50", { "12" }, { "120", "150" }, "1",
    true, true, true, true, true };
// Attributes and values are matched by position, so 12 pairs with 120, and 150 is dropped for want
// of a partner. The constant stops before is_outlets and shop_type because the requests order
// these two differently.
static const QString merchandiseMiddle = "&page=2&sort_type=sales_1&brandid=4&lowp=10&highp=50&att%5B%5D=12:120"
                                         "&is_promo=1&is_stock=1&is_bestsell=1&is_new=1";

TEST(VLProductFilter, namesItsOrderAsTheServerDoes)
{
    VLProductFilter filter;
    // A filter without an order gives a null text, which keeps sort_type out of the request.
    EXPECT_TRUE(filter.sortTypeStr().isNull());
    QStringList codes;
    // The loop goes one step past both ends, and -1 and 9 give empty codes. In between, 4 and 8
    // share time_1, and 7 gives price_0, the code that the Cheapest filter sends.
    for (int number = -1; number <= 9; ++number) {
        filter.sortType = SortType(number);
        codes.append(filter.sortTypeStr());
    }
    EXPECT_EQ(codes.join(','), ",default_0,sales_1,sales_0,score_1,time_1,time_0,price_1,price_0,time_1,");
}

TEST_F(WireTest, searchRequests)
{
    VLSearchService service;
    // The filters are named variables because the search may change them, and full is examined
    // after the table has run. The "∞" in unbounded means no upper limit, so highp is omitted,
    // while capped sends highp without lowp.
    VLProductFilter full = fullFilter(), unbounded = priceFilter("100", "∞"), capped = priceFilter({}, "500");
    expectSent({
        { [&] { service.getSearchProductListWith(full, 2, 10, {}); },
            "all_search&page=2&page_size=10&sort_type=price_0&keyword=a%26b%3Dc%20100%25&cid=0&lowp=&highp=500"
            "&brandid=4&shop_type=2"
                + filterEnd },
        { [&] { service.getSearchProductListWith(unbounded, 1, 10, {}); },
            "all_search&page=1&page_size=10&lowp=100&img_size=b" },
        { [&] { service.getSearchProductListWith(capped, 1, 10, {}); },
            "all_search&page=1&page_size=10&highp=500&img_size=b" },
        { [&] { service.allNewSearchByKeyword("x:82", fullMerchandise, {}); },
            "all_search&keyword=x:82&cid=3&pagesize=20&page_size=20" + merchandiseMiddle
                + "&shop_type=1&is_outlets=1&img_size=b | port 8286" },
        { [&] {
             // The query's own action, token_id[] and token.id are left out, as is the empty piece
             // between the two ampersands. An empty cid is kept. The page argument 3 replaces
             // page=9, and img_size becomes b instead of e.
             service.allNewSearchByQuery(
                 "keyword=茶&&cid=&att[]=1:2&action=logout_user&token_id[]=1&token.id=1&page=9&img_size=e", 3, {});
         },
            "all_search&keyword=%E8%8C%B6&cid=&att%5B%5D=1:2&page=3&img_size=b | port 8286" },
        { [&] { service.suggest("C++", {}); }, "suggest&key=C%2B%2B | port 8286" },
        { [&] { service.listIsbnProduct("978", {}); }, "list_isbn_product&isbn=978&img_size=b" },
        { [&] { service.VoiceSearchProuduct("a&b", {}); }, "voice_search | port 8283 | POST &voice_content=a%26b" },
        { [&] { service.VoiceSearchProuduct("a", "10", "2", {}); },
            "voice_search | tail pagesize=10&page=2&img_size=l | port 8283 | POST &voice_content=a" },
        { [&] { service.VoiceSearchProuduct("a", "", "", {}); },
            "voice_search | tail img_size=l | port 8283 | POST &voice_content=a" },
    });
    // The search replaced the category -1 by 0 in the caller's own filter, and not merely in the
    // request. Reusing a filter for a category list after a search would therefore ask for a
    // different category.
    EXPECT_EQ(full.categoryId, "0");
}

TEST_F(WireTest, categoryRequests)
{
    // The category list sends cid=-1 unchanged, where the search turns it into 0. It also omits
    // highp when the lowest price is null, although the search sends it. Both first-level calls
    // make the same request and differ in what they do with the reply.
    VLCategoryService service;
    expectSent({
        { [&] { service.listCategory1st({}); }, "list_category_1st" },
        { [&] { service.listCategory1stWithEbook({}); }, "list_category_1st" },
        { [&] { service.listCategory2st("3", {}); }, "list_category_2st&cid=3 | port 8283" },
        { [&] { service.listCategory3st("3", {}); }, "list_category_3st&cid=3 | port 8283" },
        { [&] { service.getProductListWith(fullFilter(), 2, 10, {}); },
            "list_category&page=2&page_size=10&sort_type=price_0&cid=-1&lowp=&highp=500&brandid=4" + filterEnd },
        { [&] { service.getProductListWith(priceFilter({}, "500"), 1, 10, {}); },
            "list_category&page=1&page_size=10&img_size=b" },
        { [&] { service.listCategoryByMerchandise({}, {}); }, "list_category&img_size=b" },
        { [&] { service.listCategoryByMerchandise(fullMerchandise, {}); },
            "list_category&cid=3&pagesize=20&page_size=20" + merchandiseMiddle
                + "&shop_type=1&is_outlets=1&img_size=b" },
    });
}

TEST_F(WireTest, filterRequests)
{
    // An empty keyword is dropped by getSearchFilterWithKeyword but sent as "keyword=" by
    // listSearchFilterByKeyword. The two Merchandise calls also differ in detail: list_filter adds
    // page_size and puts is_outlets before shop_type, list_search_filter does neither.
    VLFilterService service;
    expectSent({
        { [&] { service.getCateFilterWithCategoryId("3", "a", {}); }, "list_filter&cid=3&keyword=a" },
        { [&] { service.getCateFilterWithCategoryId("", "", {}); }, "list_filter" },
        { [&] { service.getSearchFilterWithKeyword("a", "3", {}); }, "list_search_filter&keyword=a&cid=3" },
        { [&] { service.getSearchFilterWithKeyword("", "", {}); }, "list_search_filter" },
        { [&] { service.listFilterByMerchandise(fullMerchandise, {}); },
            "list_filter&cid=3&pagesize=20&page_size=20" + merchandiseMiddle + "&is_outlets=1&shop_type=1" },
        { [&] { service.listSearchFilterByKeyword("", fullMerchandise, {}); },
            "list_search_filter&keyword=&cid=3&pagesize=20" + merchandiseMiddle + "&shop_type=1&is_outlets=1" },
        { [&] { service.getProvinceWithActionName({}); }, "get_province" },
    });
}

TEST_F(ServiceTest, aCategoryIsWalkedDownAndNarrowed)
{
    VLCategoryService categories;
    const auto tree = await<VLCategory1st>([&](auto done) { categories.listCategory1st(done); });
    // The ids used further on are taken from the replies, so a break in one step shows up in the
    // next.
    const auto coats = elementAt(elementAt(tree.show1st, 0)->sub_category, 0);
    ASSERT_EQ(coats->title, "大衣");

    VLFilterService filters;
    const auto options = await<VLFilter>([&](auto done) { filters.getCateFilterWithCategoryId(coats->cid, {}, done); });
    // The path starts at the top, so index 1 is the coat category itself below its parent.
    EXPECT_EQ(elementAt(options.categoryPath, 1)->vl_id, coats->cid);
    EXPECT_TRUE(options.checkbox.contains("is_stock"));
    EXPECT_EQ(elementAt(options.priceint, 0)->Min, "200.00");
    const auto brand = elementAt(options.brands, 0);
    const auto fabric = elementAt(options.att, 0);

    // The filter combines a brand and a fabric that the shop offered for this category. Together
    // they must narrow the list to a single product.
    VLProductFilter filter;
    filter.categoryId = coats->cid;
    filter.brand = { brand->vl_id, brand->Name };
    filter.attributeDict[fabric->vl_id] = { fabric->vl_id, elementAt(fabric->values, 0)->vl_id };
    const auto page = await<VLCategory>([&](auto done) { categories.getProductListWith(filter, 1, 10, done); });
    EXPECT_EQ(page.pageInfo->total_num, "1");
    EXPECT_EQ(elementAt(page.products, 0)->name, "言几 双面羊毛呢大衣 女 中长款");
    EXPECT_TRUE(elementAt(page.products, 0)->stars);
    EXPECT_EQ(page.currentCat->ClassName, "大衣");
    EXPECT_EQ(elementAt(page.parrentCat, 0)->Name, "潮流女装");
    // The page lists the chosen brand under the same id as the filter options did.
    EXPECT_EQ(elementAt(page.brands, 0)->vl_id, brand->vl_id);
    EXPECT_FALSE(elementAt(page.category_hot_keywords, 0)->keywords.isEmpty());
    EXPECT_EQ(page.sort_types.value(3), "price_0");
    EXPECT_EQ(page.is_filter, "1");
}

TEST_F(ServiceTest, productsAreFoundByWordBarcodeAndVoice)
{
    VLSearchService service;
    // A suggestion carries the word to search for and the number of hits it promises. Searching
    // for that word must find exactly that many products.
    const auto hints = await<VLSuggest>([&](auto done) { service.suggest("南", done); });
    EXPECT_FALSE(hints.category.isEmpty());

    VLProductFilter filter;
    filter.keyWord = elementAt(hints.word, 0)->key;
    const auto found = await<VLSearch>([&](auto done) { service.getSearchProductListWith(filter, 1, 10, done); });
    EXPECT_EQ(found.pageInfo->total_num, elementAt(hints.word, 0)->count);
    EXPECT_EQ(found.shopInfo["shop_name"].text(), "南枝女装旗舰店");
    EXPECT_EQ(elementAt(found.search_relate_categories, 0)->Name, "潮流女装");
    EXPECT_FALSE(found.search_relate_keywords.isEmpty());

    const auto scanned = await<IsbnProduct>([&](auto done) { service.listIsbnProduct("9787999014010", done); });
    EXPECT_EQ(elementAt(scanned.product, 0)->vl_id, "1401");

    // The recognised speech is passed as JSON text. With pages of 1, page 2 shows the second hit,
    // and two pages in total mean that two products matched.
    const auto heard
        = await<VoiceSearch>([&](auto done) { service.VoiceSearchProuduct(R"({"text":"远山"})", "1", "2", done); });
    EXPECT_EQ(elementAt(heard.products, 0)->product_id, "1441");
    EXPECT_EQ(heard.pageInfo->page_total, "2");
    EXPECT_EQ(heard.voice["text"].text(), "远山");
}

TEST_F(ServiceTest, aSearchsCategoryHasItsIdOrElseItsCategoryId)
{
    // The first category has both keys and takes its ID 1 rather than category_id 9. The last has
    // just category_id and uses that, and the stray text is skipped, which gives "1 2".
    const QByteArray reply = R"({"categories": [{"ID": 1, "category_id": 9}, "stray", {"category_id": "2"}]})";
    const auto idsOf = [](const Records<CommonCategory> &categories) {
        QStringList ids;
        for (const auto &category : categories)
            ids.append(category->vl_id);
        return ids.join(' ');
    };
    // The same reply serves both actions, so the search and the filter service must read
    // categories alike.
    shop.on("all_search").body(reply);
    shop.on("list_search_filter").body(reply);
    VLSearchService search;
    VLFilterService filters;
    EXPECT_EQ(
        idsOf(await<VLSearch>([&](auto done) { search.allNewSearchByKeyword("a", {}, done); }).categories), "1 2");
    EXPECT_EQ(
        idsOf(await<SearchFilter>([&](auto done) { filters.getSearchFilterWithKeyword("a", {}, done); }).categories),
        "1 2");
}

TEST_F(ServiceTest, categoryPagesBringTheirTilesAndEbooksFollowTheirCategory)
{
    // The third-level reply brings adverts, categories, keywords, brands and products at once, and
    // each list must have entries.
    VLCategoryService service;
    const auto page = await<VLCat3stList>([&](auto done) { service.listCategory3st("1300", done); });
    EXPECT_EQ(elementAt(page.adArray, 0)->link_url, "category://cid=1300");
    EXPECT_EQ(elementAt(page.catArray, 0)->Name, "耳机");
    EXPECT_FALSE(page.keywordArray.isEmpty() || page.brandArray.isEmpty() || page.productArray.isEmpty());

    // An ebook nested in a category becomes a row of its own directly after that category. The
    // empty ebook of category 2 adds no row, so two categories give three rows.
    shop.on("list_category_1st")
        .body(R"({"show_1st": [{"key": 1, "ebook": {"name": "电子书"}}, {"key": 2, "ebook": {}}]})");
    QStringList rows;
    for (const auto tree = await<VLCategory1st>([&](auto done) { service.listCategory1stWithEbook(done); });
         const auto &top : tree.show1st)
        rows.append(top->key + top->row);
    // Key and row are joined, which shows both the order and the content: the categories add
    // nothing to their keys, and the row between them reads 98电子书.
    EXPECT_EQ(rows.join(' '), "1 98电子书 2");
}
