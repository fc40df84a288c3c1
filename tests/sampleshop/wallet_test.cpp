/*
 * Follows a customer's gift cards, balance, coupons and yuanbao from activation or earning to
 * spending and return. The steps build on each other within a test, as the amounts checked at the
 * end are the sums of what went before.
 */
#include "sampleshop/shop_fixture.h"
#include "sampleshop/state/account/customer.h"

#include <QDateTime>

namespace sampleshop {

TEST_F(Shop, aCardOrCouponIsActivatedOnceAndOnlyWithItsPassword)
{
    logIn("new");
    // A refused attempt does not use up the card: 6100300001 fails without its password and then
    // still works, once. The code velora15 needs no password, but it too works only once.
    expectCodes({
        { "get_cust_vlmoney", "", 100 },
        { "get_cust_coupon", "", 100 },
        { "activate_coupon_vlmoney", "number=6100300001&pwd=", 1 },
        { "activate_coupon_vlmoney", "number=6100200003&pwd=246810", 1 }, // It was sent to somebody else.
        { "activate_coupon_vlmoney", "number=6100300001&pwd=135790" },
        { "activate_coupon_vlmoney", "number=6100300001&pwd=135790", 1 },
        { "activate_coupon_vlmoney", "number=velora15&pwd=" },
        { "activate_coupon_vlmoney", "number=velora15&pwd=", 1 },
    });
    EXPECT_EQ(get("get_cust_vlmoney")["sum_remain_value"], "50.00");
    EXPECT_EQ(column(get("get_cust_coupon")["coupon_list"], "name"), "velora15");
}

TEST_F(Shop, giftCardsAndBalancePayForAnOrderAndComeBackWhenItIsCancelled)
{
    logIn("lin");
    shop.fillCart("lin", { { 100102, 1 } }); // ¥599
    // lin has 160.00 on gift cards and 128.50 in cash, so the first two rows ask for 0.01 too
    // much.
    expectCodes({
        { "use_vlmoney", "vlmoney_use=160.01", 1 },
        { "use_cash_money", "money=128.51", 1 },
        { "use_cash_money", "money=28.5" },
        { "use_coupon", "coupon_number=q10g2p6w", 1 },
        { "use_coupon", "coupon_number=q20c4x9d" },
        { "use_vlmoney", "order_sequence_id=1&vlmoney_use=70" }, // In place of the coupon.
        { "get_order_flow", "" },
    });
    const Json order = get("submit_order_flow");
    // 599 - 28.50 - 70 = 500.50, with nothing taken off for the coupon that the gift cards
    // replaced.
    EXPECT_EQ(order["payable"], "500.50");
    EXPECT_EQ(get("get_cust_account")["cust_cash"], "100.00");
    // Of the 160.00, 70 is spent: one card is emptied and the next keeps 90.00.
    EXPECT_THAT(column(get("get_cust_vlmoney")["vlmoney_list"], "remain_value"), testing::HasSubstr("￥0.00 ￥90.00"));

    get("cancel_order", "order_id=" + order["order_id"].get<QString>());
    // Cancelling returns both parts: 100.00 + 28.50 in cash and 90.00 + 70.00 on the cards.
    EXPECT_EQ(get("get_cust_account")["cust_cash"], "128.50");
    EXPECT_EQ(get("get_cust_vlmoney")["sum_remain_value"], "160.00");
}

TEST_F(Shop, yuanbaoAreEarnedOnceADayAndBuyCouponsForTheirOwnCategory)
{
    logIn("new");
    // The exchange fails because the first sign-on brings 5 yuanbao and the coupon costs 10.
    expectCodes({ { "do_signon", "" }, { "do_signon", "", 1 }, { "yb_exchange", "apply_id=516", 1 } });
    shop.setClock(QDateTime::currentSecsSinceEpoch() + Day);
    expectCodes(
        { { "do_signon", "" }, { "get_product", "pid=1201&expand=1" }, { "get_product", "pid=1201&expand=1" } });
    // 5 for the first day, 6 for the second and 1 for viewing the product, whose second view
    // brings nothing. After the exchange 12 - 10 = 2 are left.
    EXPECT_EQ(get("get_signon_status")["user_total"]["yb_total"], 5 + 6 + 1);

    expectCodes({ { "yb_exchange", "apply_id=516" } }); // For books, at 10.
    EXPECT_EQ(get("get_cust_yb")["message_yb"]["yb_total"], 2);
    shop.fillCart("new", { { 100102, 1 } });
    // The coupon is owned by now, but it does not fit the product in this cart.
    EXPECT_EQ(get("get_valid_coupon")["coupons"].size(), 0);
    shop.fillCart("new", { { 1401, 2 } });
    EXPECT_EQ(column(get("get_valid_coupon")["coupons"], "apply_id"), "516");
}

}
