/*
 * Adds, removes and lists wishes and checks their order, paging and product details. The list
 * belongs to a customer, so without a login its actions are answered with 96.
 */
#include "sampleshop/shop_fixture.h"

namespace sampleshop {

TEST_F(Shop, wishListKeepsEachProductOnceWithTheNewestFirst)
{
    expectCodes({ { "list_wishlist", "", 96 }, { "add_wishlist", "product_id=1043", 96 } });
    logIn("new");
    // 104203 is kept as its product, 1042. Adding 1043 again neither doubles it nor moves it to
    // the front, or the list below would begin with it.
    expectCodes({
        { "add_wishlist", "product_id=1043" },
        { "add_wishlist", "product_id=1107" },
        { "add_wishlist", "product_id=104203" },
        { "add_wishlist", "product_id=1043" },
        { "add_wishlist", "product_id=104299", 1 },
        { "delete_wishlist", "product_id=110701" },
        { "delete_wishlist", "product_id=1107" },
    });
    EXPECT_EQ(column(get("list_wishlist")["list"], "id"), "1042 1043");
}

TEST_F(Shop, wishListComesInPages)
{
    logIn("lin");
    // 13 wishes at 5 a page make 3 pages, and the last holds numbers 11 to 13. There, next stays
    // at 3.
    const Json last = get("list_wishlist", "page=3&pagesize=5");
    EXPECT_EQ(column(last["list"], "id"), "1217 1412 1118");
    EXPECT_EQ(last["pageinfo"].dump(),
        R"({"total":13,"page_count":3,"page":3,"pagesize":5,"start":11,"end":13,"next":3,"prev":2})");
    // These numbers do not fit into 32 bits; the answer has to be an empty list and not an error.
    EXPECT_EQ(get("list_wishlist", "page=99999999999&pagesize=99999999999")["list"], Json::array());
}

TEST_F(Shop, aListedProductShowsItsPricesStockAndPicture)
{
    logIn("new");
    get("add_wishlist", "product_id=1201");
    // The size asked for ends up in the name of the picture. The price shown is the lowest of the
    // range.
    const Json product = get("list_wishlist", "img_size=b")["list"][0];
    EXPECT_EQ(product["price"], "299.00");
    EXPECT_EQ(product["original_price"], "699.00");
    EXPECT_EQ(product["range_price"].dump(), R"({"minSalePrice":"299.00","maxSalePrice":"359.00"})");
    EXPECT_EQ(product["image_url"].get<QString>(), shop.address("/img/1201_1_b.jpg"));
    EXPECT_EQ(product["is_wished"], 1);
    EXPECT_EQ(product["stock"], 1);

    shop.setStock(1201, 0);
    EXPECT_EQ(get("list_wishlist")["list"][0]["stock"], 0);
}

}
