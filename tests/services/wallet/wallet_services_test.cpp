/*
 * Tests two wallet services from both sides. The first two tests give expectSent a table that
 * pairs a call with the request it must produce. The last two put a changed or invented reply into
 * the shop, log in, call the service through await and read the model that reaches the callback.
 */
#include "core/support/utilities.h"
#include "services/wallet/coupon_and_money_service.h"
#include "services/wallet/yuanbao_service.h"
#include "services/wire_test.h"

TEST_F(WireTest, yuanbaoRequests)
{
    // The rows hold this object by reference, and expectSent runs them before it returns. A POST,
    // a port other than 82 or a script other than index.php would add words to the description, so
    // these rows also prove that none of those applies.
    VLYuanbaoService yuanbao;
    // clang-format off
    expectSent({
        { [&] { yuanbao.getSignonState({}); }, "get_signon_status" },
        { [&] { yuanbao.signon({}); }, "do_signon" },
        { [&] { yuanbao.getMyYuanbaoAccountInfo({}); }, "get_cust_yb" },
        { [&] { yuanbao.getMyYuanbaoTransactionInfoAt(2, 10, {}); }, "get_cust_trade&page=2&page_size=10" },
        { [&] { yuanbao.getYBCateCategory({}); }, "get_yb_category" },
        { [&] { yuanbao.getYBProductListByCID("7", 2, 10, {}); }, "get_products_by_category&cat_id=7&page=2&page_size=10" },
        { [&] { yuanbao.getCouponDetailBy("5", {}); }, "get_coupon_details&apply_id=5" },
        { [&] { yuanbao.getCouponListByPID("7", {}); }, "get_coupon_by_product&product_id=7" },
        { [&] { yuanbao.getMyTask({}); }, "list_task" },
        { [&] { yuanbao.getTaskDetailByID("3", {}); }, "get_task_detail&task_id=3" },
        { [&] { yuanbao.getMyCouponList({}); }, "get_cust_coupon" },
        { [&] { yuanbao.getMyVLMoney({}); }, "get_cust_vlmoney" },
        { [&] { yuanbao.getMyBalance({}); }, "get_cust_account" },
        { [&] { yuanbao.exchangeForApplyID("5", {}); }, "yb_exchange&apply_id=5" },
        { [&] { yuanbao.getYBProductListByApplyID("5", 2, {}); },
            "get_coupon_products&apply_id=5&page=2&img_size=" + Utilities::chooseImageSize() },
        { [&] { yuanbao.getLQProductList("0", 2, 10, {}); }, "list_yb_coupon&coupon_category_id=0&page=2&page_size=10" },
    });
    // clang-format on
}

TEST_F(WireTest, couponAndMoneyRequests)
{
    // Empty arguments differ from call to call: activateCouponMoney still sends a bare pwd=, while
    // useMoney leaves vlmoney_total out. Three strings before the callback select use_vlmoney, two
    // select use_cash_money. The password a&b must travel as a%26b, or its second half would read
    // as another parameter.
    VLCouponAndMoneyService money;
    // clang-format off
    expectSent({
        { [&] { money.getMoneyTotal({}); }, "get_vlmoney_total" },
        { [&] { money.checkCouponExists("7", {}); }, "check_coupon_exists&shop_id=7" },
        { [&] { money.getValidCoupon({}, {}); }, "get_valid_coupon" },
        { [&] { money.activateCouponMoney("61", "a&b", {}); }, "activate_coupon_vlmoney&number=61&pwd=a%26b" },
        { [&] { money.activateCouponMoney("61", {}, {}); }, "activate_coupon_vlmoney&number=61&pwd=" },
        { [&] { money.useMoney("60", "9.5", "1", {}); }, "use_vlmoney&order_sequence_id=1&vlmoney_total=60&vlmoney_use=9.5" },
        { [&] { money.useMoney({}, "9.5", "1", {}); }, "use_vlmoney&order_sequence_id=1&vlmoney_use=9.5" },
        { [&] { money.useMoney("9.5", "1", {}); }, "use_cash_money&order_sequence_id=1&money=9.5" },
        { [&] { money.useCoupon("q5", "90", "40", "7", {}); }, "use_coupon&shop_id=7&coupon_number=q5&bargin_total=90&bargin_total_pub=40" },
        { [&] { money.useCoupon("q5", {}, {}); }, "use_coupon&coupon_number=q5" },
        { [&] { money.cancelVLMoney("1", {}); }, "cancel_velora_money&order_sequence_id=1" },
        { [&] { money.cancelCouponMoney({}, {}); }, "cancel_coupon_money" },
        { [&] { money.cancel_cash_money("1", {}); }, "cancel_cash_money&order_sequence_id=1" },
    });
    // clang-format on
}

TEST_F(ServiceTest, aCouponWithANumberOfFortyUnitsIsAMerchants)
{
    logIn("lin");
    // The limit counts UTF-16 units, not characters: the sign in ofPairs takes a surrogate pair,
    // so 20 of them make 40 units.
    const QString own(39, 'a'), merchants(40, 'b'), ofPairs = QString("𠮷").repeated(20);
    const QString reply = R"({"coupon_list":[{"name":"%1"},{"name":"%2"},{},{"name":"%3"}]})";
    shop.on("get_cust_coupon").body(reply.arg(own, merchants, ofPairs).toUtf8());
    VLYuanbaoService yuanbao;
    const auto coupons = await<VLYBCouponList>([&](auto done) { yuanbao.getMyCouponList(done); });
    // These are the name of 39 units and the entry that has no name at all.
    EXPECT_EQ(coupons.couponList.size(), 2);
    // Asserted because the next line reads index 1, which also shows that the reply's order is
    // kept.
    ASSERT_EQ(coupons.outsiderCouponList.size(), 2);
    EXPECT_EQ(coupons.outsiderCouponList[1]->name, ofPairs);
}

TEST_F(ServiceTest, yuanbaoRepliesAreReadFromTheirNestedParts)
{
    logIn("lin");
    VLYuanbaoService yuanbao;
    shop.on("get_cust_yb").set("/yb_total", "7");
    const auto account = await<VLYBAccountInfo>([&](auto done) { yuanbao.getMyYuanbaoAccountInfo(done); });
    EXPECT_EQ(account.yb_total, "7"); // The top level wins.
    EXPECT_EQ(account.yb_not_arrive_count, "1");
    EXPECT_EQ(account.page_count, "8");

    shop.on("get_signon_status").remove("/signon_status");
    const auto state = await<VLYBSignonStatus>([&](auto done) { yuanbao.getSignonState(done); });
    EXPECT_EQ(QStringList({ state.is_signon_today, state.next_yb_count, state.yb_total }).join('|'), "0||128");

    // The string "x" is not a category object and must be skipped, which leaves one entry. That
    // one nests two more levels under "second".
    shop.on("get_yb_category").body(R"({"categories":["x",{"second":[{"second":[{"category_name":"third"}]}]}]})");
    const auto tree = await<VLYuanbaoCategory>([&](auto done) { yuanbao.getYBCateCategory(done); });
    ASSERT_EQ(tree.catrgoryArray.size(), 1);
    EXPECT_EQ(tree.catrgoryArray[0]->second.value(0)->second.value(0)->category_name, "third");
}
