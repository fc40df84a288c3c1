/*
 * Checks the shop's search, category lists, filters, suggestions and rank lists through the
 * replies a client gets. Much of it compares one reply with another: a count promised by a filter
 * or a suggestion must equal the total of the list it leads to. Other tests name exact products
 * and totals, so a change to the catalogue can call for new numbers here.
 */
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/search/words.h"
#include "sampleshop/shop_fixture.h"

#include <set>

namespace sampleshop {

using testing::HasSubstr;

// The total covers the whole list and not just the page in the reply. A missing field throws and
// fails the test.
static int totalOf(const Json &reply)
{
    return reply.at("page").at("total_num");
}

TEST_F(Shop, listsRefuseWhatDoesNotExist)
{
    expectCodes({
        { "all_search", "keyword=茶&cid=0&lowp=abc&highp=&city=111" },
        { "all_search", "keyword=茶&cid=77", 1 },
        { "all_search", "keyword=茶&sort_type=price_2", 1 },
        { "list_category", "cid=-1&page=0&pagesize=0&page_size=0" },
        { "list_category", "cid=1100&sort_type=brand", 1 },
        { "list_filter", "cid=77", 1 },
        { "list_search_filter", "keyword=没有这种东西" },
        { "list_category_2st", "cid=1100" },
        { "list_category_3st", "cid=77", 1 },
        { "suggest", "key=" },
        { "voice_search", "page=1", 0, R"(&voice_content={"text":5})" },
        { "list_bastsell", "catPath=01.00.00.00&time_region=recent7" },
        { "list_bastsell", "catPath=77", 1 },
        { "list_5rmb", "sort_type=7", 1 },
        { "list_bang_new", "type=sales_1-77", 1 },
        { "list_promo", "sort_type=99", 1 },
    });
}

TEST_F(Shop, searchFindsWhatCustomersMean)
{
    // The queries cover pinyin in either case and with spaces, full-width letters, words written
    // together and several words at once. With two words both must fit: 耳机 and 沙发 together find
    // nothing. The .* is taken as plain text and not as a pattern.
    const struct {
        QString query;
        int total;
        const char *first;
    } cases[] = {
        { "keyword=耳机", 6, "H7" },
        { "keyword=ErJi", 6, "H7" },
        { "keyword=er%20ji", 6, "H7" },
        { "keyword=nan%20dayi", 2, "北岸" },
        { "keyword=蓝牙%20声临", 1, "H7" },
        { "keyword=无线耳机", 2, "H7" },
        { "keyword=hifi", 1, "HiFi" },
        { "keyword=Ｘ５%20pro", 1, "X5 Pro" },
        { "keyword=手机", 7, "X5" },
        { "keyword=男装大衣", 2, "北岸" },
        { "keyword=真丝裙子", 1, "礼服裙" },
        { "keyword=男士香水", 1, "雪松书房" },
        { "keyword=纯棉t恤&cid=1100", 2, "纯棉" },
        { "keyword=远山&cid=01.00.00.00", 2, "远山" },
        { "keyword=耳机%20沙发", 0, "" },
        { "keyword=.*", 0, "" },
    };
    for (const auto &[query, total, first] : cases) {
        const Json reply = get("all_search", query);
        EXPECT_EQ(totalOf(reply), total) << query.toStdString() << column(reply["products"], "name");
        // With no hits there is no first product; value then falls back to its default where at()
        // would throw.
        EXPECT_THAT(reply.value(Json::json_pointer("/products/0/name"), ""), HasSubstr(first)) << query.toStdString();
    }
    EXPECT_EQ(get("all_search", "keyword=南枝")["shop"]["shop_id"], "2002");
    // A popular search that leads nowhere would be a dead end for the customer.
    for (const Phrase &phrase : popularSearches())
        EXPECT_FALSE(phrase.found.isEmpty()) << phrase.text.toStdString();
}

TEST_F(Shop, aListOpensWithSeveralKindsOfGoods)
{
    QStringList drawings;
    // The products are copied into a Json of their own because the loop keeps only that object
    // alive; a reference into the reply would outlive the reply.
    for (const Json &product : Json(get("list_category", "cid=1100&page_size=10")["products"]))
        drawings += catalogue().item(product["id"].get<QString>().toLongLong()).product->drawing;
    // The first three products must have three different drawings. The min keeps the range inside
    // a shorter list, which then fails the check.
    EXPECT_EQ(QSet(drawings.begin(), drawings.begin() + std::min<int>(3, drawings.size())).size(), 3);
}

TEST_F(Shop, sortedPagesHoldEachProductOnce)
{
    const struct {
        QString order;
        const char *key;
        int direction;
    } cases[] = { { "price_0", "price", 1 }, { "price_1", "price", -1 }, { "score_1", "score", -1 } };
    for (const auto &[order, key, direction] : cases) {
        // The set drops repeated ids while the vector keeps one value per row, so equal sizes mean
        // that no product came twice.
        std::set<std::string> ids;
        std::vector<double> places;
        // Five pages of ten hold up to 50 products. If the category grows beyond that, the total
        // below no longer matches and more pages are needed.
        for (int page = 1; page <= 5; ++page) {
            const Json reply
                = get("list_category", QString("cid=1100&page_size=10&page=%1&sort_type=").arg(page) + order);
            for (const Json &product : reply["products"]) {
                ids.insert(product["id"]);
                const Json &value = product[key];
                // Turns a falling order into a rising one, so one check serves both: 30, 20
                // becomes -30, -20. Some values come as text and others as numbers.
                places.push_back(direction * (value.is_string() ? std::stod(std::string(value)) : double(value)));
            }
        }
        EXPECT_EQ(places.size(), totalOf(get("list_category", "cid=1100")));
        EXPECT_EQ(ids.size(), places.size());
        EXPECT_TRUE(std::ranges::is_sorted(places)) << order.toStdString();
    }
}

TEST_F(Shop, eachFilterLeavesAsManyProductsAsItPromises)
{
    const Json filters = get("list_search_filter", "keyword=羊毛");
    // Applies a single choice to the same keyword and expects as many products as the choice
    // announced.
    const auto expectCount = [&](const Json &choice, const QString &query) {
        EXPECT_EQ(totalOf(get("all_search", "keyword=羊毛&" + query)), choice["Count"]) << query.toStdString();
    };
    // A filter with fewer than two choices would prove little, so the test stops there.
    for (const char *kind : { "categories", "brands", "priceint", "att" })
        ASSERT_GT(filters[kind].size(), 1) << kind;
    for (const Json &category : filters["categories"])
        expectCount(category, "cid=" + category["ID"].get<QString>());
    for (const Json &brand : filters["brands"])
        expectCount(brand, "brandid=" + brand["ID"].get<QString>());
    for (const Json &band : filters["priceint"])
        expectCount(band, "lowp=" + band["Min"].get<QString>() + "&highp=" + band["Max"].get<QString>());
    for (const Json &group : filters["att"]) {
        // An attribute choice is sent as group and value joined by a colon.
        for (const Json &value : group["Values"])
            expectCount(value, "att[]=" + group["ID"].get<QString>() + ':' + value["ID"].get<QString>());
    }

    const Json path = get("list_filter", "cid=1101")["category_path"];
    EXPECT_EQ(column(path, "Name"), "潮流女装 大衣");
    // The path starts at the top category 1100, so its count is that of the whole category and not
    // of 1101.
    EXPECT_EQ(path[0]["Count"], totalOf(get("list_category", "cid=1100")));
}

TEST_F(Shop, switchesNarrowAListOnlyWhenTheyAreOn)
{
    // A switch set to 0 must act as if it were absent: is_outlets=0 still lists 1004 and 1007, and
    // is_stock=0 still lists the sold-out 1217.
    const std::pair<QString, const char *> cases[] = {
        { "cid=1101&is_outlets=1", "1008" },
        { "cid=1101&shop_type=2", "1002 1006" },
        { "cid=1101&is_velorasale=1&is_outlets=0&highp=389", "1004 1007 1008" },
        { "cid=1303&is_presale=1", "1218" },
        { "keyword=G1&is_stock=0", "1217" },
        { "keyword=G1&is_stock=1", "" },
        { "cid=1202&is_promo=1", "1042" },
    };
    for (const auto &[query, ids] : cases)
        EXPECT_EQ(column(get("all_search", query)["products"], "id"), ids) << query.toStdString();
}

TEST_F(Shop, suggestionsFindAsMuchAsTheySay)
{
    for (const QString typed : { "耳机", "保", "南枝", "T", "羊毛", "erji" }) {
        const Json words = get("suggest", "key=" + typed)["word"];
        EXPECT_GT(words.size(), 2) << typed.toStdString();
        for (const Json &word : words) {
            // A suggestion may hold several words, and the blanks between them must be encoded to
            // fit into an address.
            const QString key = word["key"].get<QString>().replace(' ', "%20");
            EXPECT_EQ(totalOf(get("all_search", "keyword=" + key)), word["count"]) << word;
        }
    }
    EXPECT_EQ(column(get("suggest", "key=大衣")["category"], "Name"), "潮流女装 品质男装");
}

TEST_F(Shop, theTreeAndTheIndexOfRankListsLeadToProducts)
{
    const Json tree = get("list_category_1st")["show_1st"];
    ASSERT_EQ(tree.size(), 12);
    for (const Json &top : tree) {
        for (const Json &category : top["sub_category"])
            EXPECT_THAT(std::string(category["icon_path"]), HasSubstr("/img/")) << category;
        // The key of a top category must open a list with the same name and the same subcategories
        // in the same order.
        const Json reply = get("list_category", "cid=" + top["key"].get<QString>());
        EXPECT_EQ(reply["current_cat"]["ClassName"], top["row"]);
        EXPECT_EQ(column(reply["categories"], "ID"), column(top["sub_category"], "cid"));
    }
    const Json index = get("list_bang_new_1st")["list"];
    ASSERT_FALSE(index.empty());
    for (const Json &chart : index) {
        // Takes the third entry of each chart, so a chart with fewer makes at() throw. Its picture
        // must be that of the first product in the list it opens.
        const Json &entry = chart["content"].at(2);
        EXPECT_EQ(
            get("list_bang_new", "type=" + entry["type"].get<QString>())["list"].at(0)["image_url"], entry["img_url"]);
    }
}

}
