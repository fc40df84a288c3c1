/*
 * Pins the query text of the wish list's three requests, then adds two products at the sample shop
 * and reads the list back.
 */
#include "services/account/wishlist_service.h"

#include "services/wire_test.h"

TEST_F(WireTest, wishListRequests)
{
    VLWishlistService wishes;
    expectSent({
        { [&] { wishes.listWishlist(2, 10, {}); }, "list_wishlist&page=2&pagesize=10&img_size=b" },
        { [&] { wishes.addWishlist("7", {}); }, "add_wishlist&product_id=7" },
        { [&] { wishes.deleteWishlist("7", {}); }, "delete_wishlist&product_id=7" },
    });
}

TEST_F(ServiceTest, wishListCountsEbooksButLeavesThemOut)
{
    logIn("new");
    VLWishlistService service;
    for (const char *product : { "1401", "1441" })
        await<VLModel>([&](auto done) { service.addWishlist(product, done); });

    const auto wishes = await<VLWishlist>([&](auto done) { service.listWishlist(1, 10, done); });
    ASSERT_EQ(wishes.list.size(), 1);
    EXPECT_EQ(wishes.list[0]->vl_id, "1401");
    // Two wishes are stored but one is listed: 1441 is left out of the list, yet it stays in
    // productIds and total_num counts it.
    EXPECT_TRUE(wishes.productIds.contains("1441"));
    EXPECT_EQ(wishes.pageInfo->total_num, "2");
}
