/*
 * Follows a paid order to its receipt and pages through the parcels on the express screen, by way
 * of the fixture that logs `lin` in. The first test changes the shop's world and clock directly;
 * the others script single replies. Since a parcel is asked for when its page comes into view, the
 * reply has to be scripted before the swipe.
 */
#include "features/orders/orders_fixture.h"
#include "sampleshop/state/world.h"

#include <QRegularExpression>

using namespace sampleshop;

TEST_F(OrdersTest, aPaidOrderTravelsByItselfUntilItIsReceived)
{
    constexpr Time Pace = 60;
    Time paid = 0;
    shop.withWorld([&](World &world) {
        world.pace = Pace;
        paid = world.now();
        // The owner is found by asking what each customer owes for the order; an empty answer
        // means that it isn't theirs.
        for (Customer &customer : world.customers) {
            if (const auto owed = amountOwed(customer, QString(Unpaid).toLongLong()))
                payOrder(world, customer, QString(Unpaid).toLongLong(), *owed);
        }
    });
    shop.setClock(paid + 2.5 * Pace);
    openMyOrders();
    EXPECT_FALSE(reads("立即支付"));
    tap("共计: ¥ 549.00");
    ASSERT_TRUE(comesToRead("订单详情"));
    tap("查看物流");
    ASSERT_TRUE(comesToRead("配送公司：闪风快递"));
    EXPECT_TRUE(reads("订单号：8021457736"));
    EXPECT_TRUE(reads("已发货"));
    EXPECT_TRUE(sent("list_express").isEmpty());
    goBack();
    tap("确认收货");
    EXPECT_TRUE(comesToRead("交易成功"));
}

TEST_F(OrdersTest, eachParcelLoadsWhenItsPageComesAndReplacesWhatItShowed)
{
    open("express://");
    ASSERT_TRUE(comesToRead("配送公司：闪风快递"));
    waitForReplies();
    savePicture("parcel");
    // The neighbouring parcel has not been asked for yet, which is why a reply scripted now still
    // reaches it.
    EXPECT_EQ(sent("get_order_express").size(), 1);
    const QStringList first = texts();
    const QStringList times = first.filter(QRegularExpression(R"(^\d{4}-)"));
    EXPECT_GT(times.size(), 2);
    EXPECT_TRUE(std::ranges::is_sorted(times, std::greater()));

    shop.on("get_order_express").error(92, "尚未出库");
    swipe(280, 60);
    EXPECT_TRUE(comesToRead("暂无物流信息"));
    skipTime(2);
    savePicture("parcel-none");

    shop.on("get_order_express").status(503);
    swipe(60, 280);
    ASSERT_TRUE(comesToReadPart("请点击屏幕刷新"));
    savePicture("parcel-failed");
    tap("抱歉,载入失败\n请点击屏幕刷新");
    waitForReplies();
    // The scripted refusals are used up, so the second parcel loads now and its earlier notice has
    // to go.
    swipe(280, 60);
    waitForReplies();
    EXPECT_FALSE(reads("暂无物流信息"));
    swipe(60, 280);
    waitForReplies();
    EXPECT_EQ(texts().filter(QRegularExpression(R"(^\d{4}-)")), times);
    goBack();

    // A count of 0, given as text, has to lead to the notice instead of an empty pager.
    shop.on("list_express").set("/express_num", "0");
    open("express://");
    EXPECT_TRUE(comesToRead("暂时未查到物流信息"));
    savePicture("parcels-empty");
}

TEST_F(OrdersTest, aShopThatIsOutOfReachIsNotTakenForOneWithoutParcels)
{
    shop.on("list_express").status(503);
    open("express://");
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("配送公司：闪风快递"));
}
