/*
 * Asks for shops, their searches and their web page, and checks that what comes back belongs to
 * the shop_id given. Filters that the shop does not know are refused, while zeros count as no
 * filter.
 */
#include "sampleshop/shop_fixture.h"

namespace sampleshop {

TEST_F(Shop, aShopIsKnownByItsIdAndHasFiveOrders)
{
    expectCodes({
        { "shop_main", "shop_id=6666" },
        { "shop_main", "shop_id=5", 1 },
        { "shop_scroll", "shop_id=2002" },
        { "shop_search", "shop_id=2001&sort_type=discount" },
        { "shop_search", "shop_id=2001&sort_type=rank" },
        { "shop_search", "shop_id=2001&sort_type=price_0", 1 },
        { "shop_search", "shop_id=2001&category_id=5", 1 },
    });
    EXPECT_EQ(get("get_mixshop_show_type", "shop_id=2001&type=1")["show_type"], 1);
    EXPECT_EQ(get("get_mixshop_show_type", "shop_id=2004&type=1")["show_type"], 0);
}

TEST_F(Shop, aShopsCategoryHoldsOnlyThatShopsProducts)
{
    // Takes the category from the shop's own page, so the search below uses an id that this shop
    // really offers.
    const Json pots = get("shop_main", "shop_id=2001")["categories"][1]["sub_cat"][0];
    const Json page = get("shop_search", "shop_id=2001&sort_type=price&category_id=" + pots["Category"].get<QString>());
    EXPECT_EQ(column(page["products"], "product_id"), "1654 1651 1656");
    EXPECT_EQ(page["current_category"]["categoryName"], pots["Name"]);
}

TEST_F(Shop, aWebShopOpensOnlyForASignedAddress)
{
    const WireReply page = fetch("/m/shop.php?shop_id=2004");
    EXPECT_TRUE(page.body.contains("暂时无法打开该店铺"));
    // The unsigned address still gets a page, but also a complaint, which must be taken here or
    // TearDown() fails.
    EXPECT_FALSE(shop.takeComplaints().isEmpty());
}

TEST_F(Shop, zeroIsNoBrandAndNoUpperPrice)
{
    // Compares the whole replies, not just their products.
    EXPECT_EQ(get("list_category", "cid=1101&brandid=0&lowp=0&highp=0"), get("list_category", "cid=1101"));
}

}
