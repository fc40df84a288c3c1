/*
 * Checks what a cart accepts and how a guest's cart and a customer's become one. Requests go in as
 * the fixture's device, first as a guest and then, after logIn, as a customer, and contentOf turns
 * the resulting cart into a short line to compare. The last test also reaches into the world
 * itself, to act for a second device.
 */
#include "sampleshop/shop_fixture.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

// "1043x2 1401x1"
static std::string contentOf(const Json &cart)
{
    QStringList lines;
    for (const Json &line : cart["cartinfo"]["products"])
        lines.append(line["product_id"].get<QString>() + 'x' + QString::number(line["product_count"].get<int>()));
    return lines.join(' ').toStdString();
}

TEST_F(Shop, cartTakesOnlyWhatCanBeBoughtAndAllOrNothing)
{
    shop.setStock(1043, 3);
    // The first two requests bring the cart to 1043x2, 1214x2 and 1703x3. Two more of 1043 would
    // make 4 with only 3 in stock, so 1401 from the same request stays out too. Later the count of
    // 3 for 1214 is refused, and with it the change of 1043 to 1.
    expectCodes({
        { "add_cart", "product_id=1043" },
        { "add_cart", "product_id=1043.1,1214.2,1703.3" },
        { "add_cart", "product_id=1401,1043.2", 1 }, // Beyond the stock.
        { "add_cart", "product_id=1043.1000000", 1 },
        { "add_cart", "product_id=1214", 1 }, // Beyond the limit.
        { "add_cart", "product_id=1706.2", 1 }, // Too few.
        { "add_cart", "product_id=1217", 1 },
        { "add_cart", "product_id=1042", 1 }, // No variant chosen.
        { "add_cart", "product_id=104201.1-1909", 1 },
        { "add_cart", "product_id=9", 1 },
        { "add_cart", "product_id=", 1 }, // Nothing of an order can be bought again.
        { "add_cart", "product_id=1401.0", Case::Complaint },
        { "multi_update_cart", "product_id[0]=1043&product_id[1]=1214&count[0]=1&count[1]=3", 1 },
        { "multi_update_cart", "product_id[0]=1401&count[0]=1", 1 },
        { "multi_update_cart", "product_id[0]=1703&shop_id[0]=0&count[0]=4" },
        { "add_gift_cart", "product_id=1043&gift_id=1907", 1 },
        { "one_click_buying", "product_id=1043&count=4", 1 },
        { "one_click_buying", "product_id=1401&count=1" },
        { "add_wishlist_multi", "wish_pids=1043", 96 },
        { "get_promo_by_id", "pm_id=9", 1 },
    });
    // The refused requests have left no trace. 1401 is missing although one_click_buying took it,
    // since that purchase is kept apart from the cart's lines.
    EXPECT_EQ(contentOf(get("list_cart")), "1043x2 1214x2 1703x4");

    // The customer's own cart is empty, so the guest's lines pass to it.
    logIn("new");
    // Wishing for 1043 also takes it out of the cart. 9 is not in the cart, and deleting it does
    // no harm to the rest of the request.
    expectCodes({ { "add_wishlist_multi", "wish_pids=1043" }, { "delete_cart_multi", "product_ids=1214,9" } });
    EXPECT_EQ(contentOf(get("list_cart")), "1703x4");
    EXPECT_TRUE(shop.customer("new").wishesFor(1043));
}

TEST_F(Shop, twoCartsStayApartUntilTheyAreMerged)
{
    shop.fillCart("new", { { 1043, 1 }, { 1401, 1 } });
    get("add_cart", "product_id=1043.2,1601");
    logIn("new");
    EXPECT_EQ(contentOf(get("list_cart")), "1043x1 1401x1");
    // With sync_case=4 the client asks whether the customer has to choose between two carts.
    EXPECT_EQ(get("list_cart", "sync_case=4")["need_selection"], 1);
    // Merging gives 1043 a count of 2, not the sum of 1 and 2. Afterwards nothing is left to
    // choose.
    EXPECT_EQ(contentOf(get("list_cart", "sync_case=0")), "1043x2 1401x1 1601x1");
    EXPECT_EQ(get("list_cart", "sync_case=4")["need_selection"], 0);
}

TEST_F(Shop, aGuestGetsHisCartBackAfterAnUnheardLoginUnlessTheCustomerHasUsedItElsewhere)
{
    // The unused round must come first: it ends with the customer's cart empty, which the second
    // round needs for the login to take over 1401 again.
    for (const bool isUsed : { false, true }) {
        shop.withWorld([](World &world) { world.devices["phone"].guestCart.lines = { { 1401 } }; });
        shop.logIn("new", "phone");
        logIn("new");
        if (isUsed)
            get("add_cart", "product_id=1043");
        // The logout is called directly because it has to come from "phone", while the fixture's
        // own requests come from another device.
        shop.withWorld([&](World &world) {
            const Request logout { .query = { { "udid", "phone" }, { "unheard", "1" } } };
            world.logOut(Call(logout));
            EXPECT_EQ(world.devices["phone"].guestCart.lines.isEmpty(), isUsed);
        });
        // Once used elsewhere, the cart keeps both 1401 and 1043, and the guest gets nothing back.
        EXPECT_EQ(shop.cart("new").size(), isUsed ? 2 : 0);
    }
}

}
