/*
 * Walks the app from screen to screen as a customer would and compares what they show with the
 * orders and cart the test shop holds. One test leads from a search to a paid order, with a login
 * halfway; the other follows one discounted order through cart, checkout, payment, order list and
 * order page. Taps are followed by waits, since pages and replies come later than the tap that
 * asked for them.
 */
#include "sampleshop/state/world.h"
#include "support/shop_test.h"

using namespace sampleshop;

TEST_F(ShopTest, aGuestFindsAShirtLogsInAndPaysForIt)
{
    constexpr Id GreyShirtInL = 104207;
    constexpr Id Umbrella = 1908;
    shop.fillCart("lin", {});
    // The account may already have orders, so the end of the test counts from here.
    const qsizetype earlierOrders = shop.orders("lin").size();

    selectTab(Tab::Search);
    typeInto("搜索商品、品牌", "纯棉圆领短袖\n");
    tap("素白 纯棉圆领短袖 T 恤 男");
    waitForReplies();
    tap("加入购物车");
    tap("灰");
    tap("L");
    tap("加入购物车");
    tap("Velora 晴雨伞 薄荷绿");
    ASSERT_TRUE(eventually([] { return VLTabBarController::current()->getCartBadge() == "1"; }));
    goBack();
    goBack();

    selectTab(Tab::Cart);
    ASSERT_TRUE(comesToRead("去结算(1)"));
    waitForReplies();
    tap("去结算(1)");
    typeLogin("lin", "velora1");
    ASSERT_TRUE(eventually([] { return !VLTabBarController::current()->presented(); }));
    skipAnimations();
    waitForReplies();
    tap("去结算(1)"); // After a login the customer first sees the cart again: it may have changed.
    tapInPage("提交订单");
    tapInPage("支付宝");
    tapInPage("立即支付");
    tapInPage("确认付款");
    ASSERT_TRUE(comesToRead("支付成功"));

    const QList<Order> orders = shop.orders("lin");
    ASSERT_EQ(orders.size(), earlierOrders + 1);
    ASSERT_EQ(orders.last().packages.size(), 1);
    const Package &package = orders.last().packages.first();
    QList<std::pair<Id, int>> lines;
    for (const OrderLine &line : package.lines)
        lines.append({ line.item, line.count });
    // Two lines, although the badge and the checkout button counted 1: the umbrella is a line of
    // its own in the order.
    EXPECT_EQ(lines, (QList<std::pair<Id, int>> { { GreyShirtInL, 1 }, { Umbrella, 1 } }));
    EXPECT_EQ(package.payable(), 59'00);
    EXPECT_EQ(package.state, OrderState::InPreparation);
    EXPECT_TRUE(shop.cart("lin").isEmpty());
    EXPECT_TRUE(eventually([] { return VLTabBarController::current()->getCartBadge() == "0"; }));
}

TEST_F(ShopTest, aDiscountedOrderCostsTheSameWhereverItShows)
{
    logIn("new");
    shop.withWorld([](World &world) { world.findCustomer("new")->addresses = world.findCustomer("lin")->addresses; });
    shop.fillCart("new", { { 1401, 5 } });
    selectTab(Tab::Cart);
    ASSERT_TRUE(comesToReadPart("去结算"));
    waitForReplies();
    // Kept now and compared at the end, when the cart is no longer in front.
    const QStringList cart = texts();
    tap(cart.filter("去结算").first());
    ASSERT_TRUE(comesToReadPart("提交订单"));
    const QString checkout = texts().join(' ');
    tapInPage("提交订单");
    ASSERT_TRUE(comesToRead("还需支付"));

    const Package package = shop.orders("new").first().packages.first();
    // Without a saving, goods() and payable() could be equal, and the checks below could not tell
    // one sum from the other.
    ASSERT_GT(package.saving, 0);
    const QString amount = yuanText(package.payable());
    EXPECT_TRUE(cart.contains("¥ " + yuanText(package.goods()))); // The cart adds up prices, before any saving.
    EXPECT_TRUE(checkout.contains("商品金额 ¥" + yuanText(package.goods())));
    EXPECT_TRUE(checkout.contains("实付款 ¥ " + amount)) << qUtf8Printable(checkout);
    EXPECT_TRUE(reads("¥" + amount));

    open("myorder://");
    EXPECT_TRUE(comesToRead("共计: ¥ " + amount));
    open("order://id=" + idText(package.id));
    waitForReplies();
    EXPECT_FALSE(texts().filter("  ¥ " + amount).isEmpty());
}
