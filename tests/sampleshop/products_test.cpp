/*
 * Checks product pages and what belongs to them: prices, the parts that each kind of product has,
 * reviews and delivery times. pageOf builds the query for a full page, and the tests compare the
 * replies with other lists or with fixed values from the catalogue. Most of them need no login;
 * the price test logs in because the wish list belongs to a customer and one of its prices is for
 * members.
 */
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/shop_fixture.h"

#include <QDateTime>

namespace sampleshop {

static QString pageOf(Id id)
{
    return "expand=1,2,3,4,5,6&pid=" + idText(id);
}

// The offer itself names the field that holds the price to show. A missing name or field makes
// at() throw, which fails the test.
static Json shownPrice(const Json &offer)
{
    return offer.at(offer.at("show_price_name").get<std::string>());
}

TEST_F(Shop, productActionsRefuseWhatDoesNotExist)
{
    expectCodes({
        { "get_product", pageOf(104203) },
        { "get_product", pageOf(104299), 1 },
        { "get_product_contenthtml", "pid=1201&category_path=1301" },
        { "list_buytogether", "pid=1401" },
        { "get_send_time", "pid=1043" },
        { "get_send_time", "pid=1043&city_id=5", 1 },
        { "get_shop_dsr", "shop_id=2001" },
        { "get_shop_dsr", "shop_id=5", 1 },
        { "pop_div", "" },
        { "list_homepage_recommendation", "page_no=2&page_size=5" },
    });
    EXPECT_EQ(fetch("/m/read.php?pid=1441").status, 200);
    EXPECT_EQ(fetch("/m/read.php?pid=1043").status, 404);
}

TEST_F(Shop, aPageShowsThePriceOfTheLists)
{
    logIn("lin");
    // For each kind of price, the page and the wish list must agree.
    for (const Id id : { 1043, 1201, 1207, 1418, 1441 }) { // Plain, phone price, timed sale, member's price, e-book.
        get("add_wishlist", "product_id=" + idText(id));
        // The large page size keeps the product just added on the first page. The search result is
        // dereferenced below, so the product has to be there.
        const Json wishes = get("list_wishlist", "pagesize=99")["list"];
        const auto listed
            = std::ranges::find_if(wishes, [&](const Json &wish) { return wish["id"] == std::to_string(id); });
        EXPECT_EQ(shownPrice(get("get_product", pageOf(id))["product_info_new"]), (*listed)["price"]) << id;
    }
}

TEST_F(Shop, eachKindOfProductHasItsOwnParts)
{
    const struct {
        Id product;
        const char *path;
        const char *value; // Null if there must be none.
    } cases[] = {
        { 1201, "/product_attr/attr1_array/珊瑚红", R"(["标准版","礼盒版"])" },
        { 1201, "/product_attr/mainproduct/max_show_price", R"("359.00")" },
        { 1201, "/product_attr/product/1/item_mobile_exclusive_price", R"("329.00")" },
        { 1002, "/product_attr/attr_count", "1" },
        { 1002, "/product_attr/attr2", R"(["S","M","L","XL"])" },
        { 1002, "/shop_info/shop_id", R"("2002")" },
        { 1401, "/shop_info", nullptr },
        { 1401, "/product_attr", nullptr },
        { 1401, "/product_info_new/ebook_info/ebook_product_id", R"("1441")" },
        { 1441, "/product_info_new/paper_book_info/sale_price", R"("28.50")" },
        { 1429, "/product_info_new/publish_info/singer", R"("白鹭乐队")" },
        { 1008, "/product_info_new/product_type", "88" },
        { 1218, "/product_info_new/pre_sale", "1" },
        { 1217, "/product_info_new/stock_info/stock_status", "0" },
        { 1042, "/product_info_new/promo_model/0/gift_list/1/gift_id", R"("1908")" },
        { 1703, "/product_info_new/promo_model/0/min_buy_n", "3" },
    };
    for (const auto &[product, path, value] : cases) {
        const Json page = get("get_product", pageOf(product));
        const Json::json_pointer pointer(path);
        // Comparing dumped text tells a number from a string: 1 and "1" differ. A path that is
        // absent gives "none", which is what a null value in the table asks for.
        EXPECT_EQ(page.contains(pointer) ? page[pointer].dump() : "none", value ? value : "none") << product << path;
    }
}

// The data files must have words for every drawing and kind of publication.
TEST_F(Shop, everyKindOfProductHasAPageAndReviews)
{
    QSet<QString> seen;
    for (const Product &product : catalogue().products) {
        // One product stands for each pair of category and drawing, which keeps the number of
        // requests down.
        if (const QString kind = product.category->key + product.drawing; !seen.contains(kind)) {
            seen.insert(kind);
            expectCodes({ { "get_product", pageOf(product.id) },
                { "get_product_reviews", "pagesize=1&product_id=" + idText(product.id) } });
        }
    }
}

TEST_F(Shop, deliveryTakesLongerFromMerchantsAndAfterTheLastCollection)
{
    // Sets the clock to the given hour of 13 May 2014 and joins the stock text and the arrival
    // time into one string to compare.
    const auto arrival = [&](int hour, const QString &query) {
        shop.setClock(QDateTime({ 2014, 5, 13 }, { hour, 0 }).toSecsSinceEpoch());
        const Json reply = get("get_send_time", "city_id=110101&" + query);
        // A sold-out product may come without arrival times; the empty array then leaves only the
        // stock text, as for 1217.
        return reply["stock_info"].get<std::string>() + column(reply.value("arriver_info", Json::array()), "dateTime");
    };
    EXPECT_EQ(arrival(10, "pid=1043"), "有货2014-05-14 18:00:00");
    // An order at 17:00 arrives a day later than one at 10:00; the merchant's 1601 takes that
    // extra day even in the morning.
    EXPECT_EQ(arrival(17, "pid=1043"), "有货2014-05-15 18:00:00");
    EXPECT_EQ(arrival(10, "pid=1601"), "有货2014-05-15 18:00:00");
    EXPECT_EQ(arrival(10, "pid=1218&is_presale=1"), "预订2014-05-28 18:00:00");
    EXPECT_EQ(arrival(10, "pid=1217"), "无货");
}

}
