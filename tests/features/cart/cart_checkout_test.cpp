/*
 * Follows a cart to the checkout screen and through what can stop it there: goods that can't be
 * bought now, quantities still under way, a list the client can't rely on, and a missing or lapsed
 * login. A test fills or edits the cart with the fixture, sets a fault on one kind of request, and
 * taps the button "去结算", whose number is the count of ticked pieces. Results are read from the
 * screen, from the requests that were sent and from the shop's own cart, because the screen alone
 * wouldn't show a request too many or a quantity that was lost.
 */
#include "base/files.h"
#include "features/cart/cart_fixture.h"
#include "features/cart/cart_ticks.h"
#include "shell/login_presenter.h"
#include "ui/screens/application.h"

// In the client's own login, on the web page, and by a registration there.
struct GuestAtCheckoutTest : UnlaunchedCartTest, testing::WithParamInterface<const char *> {
    // With a std::string on one side, == compares characters; two char pointers would be compared
    // by address.
    bool isBy(const std::string &way) const { return way == GetParam(); }
};

// He has two products, and has just raised the number of one.
struct EditingGuestTest : CartTest {
    // Leaves the guest in edit mode with 2 of Plain, not sent yet, and 1 of OfMerchant, while
    // "new" has one Book in the shop. A login then has to bring both carts together.
    void SetUp() override
    {
        CartTest::SetUp();
        shop.fillCart("new", { { Book } });
        for (const QString link : { "addcart://pid=1043", "addcart://pid=1601" }) {
            open(link);
            waitForReplies();
        }
        comeBack();
        const QPointF plain = rowOf(Plain);
        ofMerchant = rowOf(OfMerchant);
        tap("编辑");
        tapAt(plain + Plus);
    }

    QPointF ofMerchant;
};

struct LapseAtCheckoutTest : CartTest, testing::WithParamInterface<const char *> {};

TEST_F(CartTest, checkoutWarnsAndSendsTheUntickedOnce)
{
    logIn("new");
    const Value outOfStock = Value::fromJson(R"({"-1": ["1217"]})");
    Files::writeValue(
        selectionPath(), Value::dictionary({ { CartSelectionFile::customerKey().toUtf8(), outOfStock } }));
    openCart({ { PreSale }, { OfPartner }, { SoldOut } });
    // Three lines, but the sold-out one isn't counted. Without the tick of OfPartner, one is left.
    tap("去结算(2)");
    EXPECT_TRUE(comesToReadPart("合作商家商品暂不支持结算"));
    savePicture("cart-alert");
    tap("取消");
    tapAt(rowOf(OfPartner) + TickBox);

    shop.on("cart_uncheck_items").error(7, "系统繁忙").once();
    tap("去结算(1)");
    ASSERT_TRUE(comesToReadPart("含有缺货商品"));
    tap("确定");
    ASSERT_TRUE(comesToReadPart("含有预售商品"));
    withInstantReplies([] { tap("确定"); });
    ASSERT_TRUE(comesToRead("系统繁忙"));
    EXPECT_FALSE(isAtCheckout());
    // 1509 is OfPartner, whose tick was taken off above.
    EXPECT_EQ(lastRequest("cart_uncheck_items").value("product_ids"), "1509");

    openCart({ { Plain }, { OfPartner } });
    auto &button = dynamic_cast<ui::Button &>(*ui::Customer::viewReading("去结算(1)"));
    button.send(ui::Tapped);
    button.send(ui::Tapped);
    ASSERT_TRUE(eventually(isAtCheckout));
    // One request was refused above and one comes from here, so the second of the two quick taps
    // sent nothing.
    EXPECT_EQ(sent("cart_uncheck_items").size(), 2);
}

TEST_F(CartTest, aGuestLogsInToMoveOrToMerge)
{
    shop.fillCart("new", { { Book } });
    open("addcart://pid=1043");
    waitForReplies();
    comeBack();
    savePicture("cart-guest");

    tap("去结算(1)");
    tap("取消");
    tap("编辑");
    tickBeside("全选");
    tap(" 收藏(1)");
    tap("移入");
    tap("取消");
    EXPECT_TRUE(comesToRead(" 收藏(1)"));
    comeBack();
    EXPECT_TRUE(reads("编辑")) << "A login that was given up doesn't keep the cart from refreshing.";

    const auto failure = shop.on("list_cart").where("sync_case", "0").status(503);
    tap("立即登录，同步购物车");
    typeLogin("new", "velora1");
    // Waiting for the hit alone could let comeBack() run while the failed attempt is still being
    // dealt with.
    ASSERT_TRUE(eventually([&] { return failure.hits() == 1 && !net::isBusy(); }));
    comeBack(); // The wish to merge outlasts a failure.
    EXPECT_TRUE(comesToRead("去结算(2)"));
    EXPECT_FALSE(reads("立即登录，同步购物车"));
    tap("去结算(2)");
    EXPECT_TRUE(eventually(isAtCheckout));
}

TEST_F(EditingGuestTest, takesHisQuantitiesAlong)
{
    auto slow = shop.on("multi_update_cart").hold();
    tap("完成");
    tap("编辑");
    // At the login, 2 of Plain are in the held update and 2 of OfMerchant are still being edited.
    // With the Book that makes 1 + 2 + 2 = 5.
    tapAt(ofMerchant + Plus);
    tap("立即登录，同步购物车");
    slow.release();
    waitForReplies();
    typeLogin("new", "velora1");
    EXPECT_TRUE(comesToRead("去结算(5)"));
    EXPECT_EQ(shopsCart(), "1401x1 1043x2 1601x2");
}

TEST_F(EditingGuestTest, takesThemAlongAlsoIfHeLogsInBeforeTheShopHasAnswered)
{
    // Replaces the Book from SetUp. The guest's 2 of OfMerchant are neither added to these five
    // nor put in their place, while Plain comes along with 1 + 1 + 1 = 3, so the button reads 8.
    shop.fillCart("new", { { OfMerchant, 5 } });
    auto slow = shop.on("multi_update_cart").hold();
    tap("完成");
    const QPointF plain = rowOf(Plain);
    tap("编辑");
    for (const QPointF row : { plain, ofMerchant })
        tapAt(row + Plus);
    tap("立即登录，同步购物车");
    typeLogin("new", "velora1");
    ASSERT_TRUE(eventually([] { return VLUIUtils::isLogin(); }));
    ASSERT_FALSE(sent("list_cart").isEmpty());
    slow.release();
    waitForReplies();
    EXPECT_TRUE(reads("去结算(8)"));
    EXPECT_EQ(shopsCart(), "1601x5 1043x3") << "He had five by himself.";
}

TEST_F(EditingGuestTest, takesAlongWhatHeDoesNotMoveToTheWishList)
{
    tapAt(ofMerchant + TickBox);
    tap(" 收藏(1)");
    // Edit mode was never ended with "完成", yet the 2 of Plain must survive the login: 1 Book + 2 =
    // 3, and OfMerchant is among the wishes.
    tap("移入");
    typeLogin("new", "velora1");
    EXPECT_TRUE(comesToRead("去结算(3)"));
    EXPECT_EQ(shopsCart(), "1401x1 1043x2");
    EXPECT_EQ(shop.customer("new").wishes.size(), 1);
}

TEST_F(CartTest, checkoutWaitsForQuantitiesThatAreUnderWay)
{
    openCart({ { Plain } });
    auto slow = shop.on("multi_update_cart").hold();
    const QPointF plain = rowOf(Plain);
    tap("编辑");
    tapAt(plain + Plus);
    tap("完成");
    tap("去结算(2)");
    EXPECT_TRUE(reads("正在更新购物车，请稍候"));
    slow.release();
    waitForReplies();
    // The tap during the update isn't kept for later, so the customer has to tap again.
    EXPECT_TRUE(sent("cart_uncheck_items").isEmpty());
    tap("去结算(2)");
    EXPECT_TRUE(eventually(isAtCheckout));
}

TEST_F(CartTest, checkoutFirstListsACartThatMayDifferFromWhatShows)
{
    // Each case pairs a change whose outcome the client can't confirm with the count that shows
    // afterwards: 5 + 1 = 6 for the typed quantity, and still 1 + 1 = 2 for the deletion, as the
    // list that would take the row away is lost.
    const std::pair<std::function<void()>, QString> cases[] = {
        { [] { enterCount(Plain, "5"); }, "去结算(6)" },
        { [] {
             swipe(rowOf(Plain));
             tapAt(rowOf(Plain) + Bin);
             tap("删除");
         },
            "去结算(2)" },
    };
    for (const auto &[change, shown] : cases) {
        openCart({ { Plain }, { OfMerchant } });
        shop.on("multi_update_cart").drop();
        shop.on("list_cart").drop();
        change();
        waitForReplies();
        // The first tap asks for a list. While that is held, the other taps must share it and not
        // ask for their own.
        auto slow = shop.on("list_cart").hold();
        for (int impatientTap = 0; impatientTap < 3; ++impatientTap) {
            tap(shown);
            EXPECT_TRUE(reads("正在更新购物车，请稍候"));
            EXPECT_TRUE(eventually([&] { return slow.hits() == 1; }));
        }
        const qsizetype lists = sent("list_cart").size();
        slow.release();
        waitForReplies();
        // The arrival of the list starts neither another list nor the checkout.
        EXPECT_EQ(sent("list_cart").size(), lists);
        EXPECT_TRUE(sent("cart_uncheck_items").isEmpty());
        // The deletion sends no quantity, so a fault can be left over, and it mustn't reach into
        // another pass.
        shop.clearFaults();
    }
}

TEST_F(CartTest, whoDeclinesTheLoginIsAskedAgainWhenHeTriesAgain)
{
    openCart({ { Plain } });
    shop.on("multi_update_cart").drop();
    shop.on("list_cart").drop();
    enterCount(Plain, "5");
    shop.on("get_config").status(503).always(); // Else the customer would go on as a guest.
    shop.expireSessions();
    // Each round needs a new login to give up, as its second tap is on "取消". The typed 5 has to
    // show to the end.
    for (int attempt = 0; attempt < 2; ++attempt) {
        tap("去结算(5)");
        tap("取消");
        waitForReplies();
    }
    EXPECT_TRUE(reads("去结算(5)"));
}

INSTANTIATE_TEST_SUITE_P(LogsIn, LapseAtCheckoutTest, testing::Values("new", "lin"));

TEST_P(LapseAtCheckoutTest, goesOnForTheSameCustomerOnly)
{
    const bool isSame = GetParam() == std::string("new");
    shop.fillCart("lin", { { Book, 5 } });
    openCart({ { Plain } });
    auto slow = shop.on("cart_uncheck_items").hold();
    tap("去结算(1)");
    ASSERT_TRUE(eventually([&] { return slow.hits() == 1; }));
    shop.expireSessions();
    // The session has ended at the shop only. Going to the background and back makes the client
    // notice, and that has to happen before the held reply is released.
    ui::LifeCycle::enterBackground();
    ui::LifeCycle::enterForeground();
    ASSERT_TRUE(eventually([] { return !VLUIUtils::isLogin(); }));
    slow.release();
    typeLogin(GetParam(), "velora1");
    // Only the same customer is taken on to the checkout. For "lin" the shop has five Books, and
    // that cart shows instead.
    EXPECT_TRUE(isSame ? eventually(isAtCheckout) : comesToRead("去结算(5)"));
}

INSTANTIATE_TEST_SUITE_P(LogsIn, GuestAtCheckoutTest, testing::Values("Native", "Web", "Registration"));

TEST_P(GuestAtCheckoutTest, takesAlongWhatHeWasAboutToPayFor)
{
    shop.useWebLogin(!isBy("Native"));
    launch();
    shop.fillCart("new", { { Book } });
    // 1043 is what the guest is about to pay for. This stored untick of the same customer mustn't
    // leave it out, or the button would read 1 for the Book alone and not 2.
    const Value onceUnticked = Value::fromJson(R"({"0": ["1043"]})");
    Files::writeValue(
        selectionPath(), Value::dictionary({ { QByteArray::number(shop.customer("new").id), onceUnticked } }));
    open("addcart://pid=1043");
    waitForReplies();
    comeBack();

    if (isBy("Registration")) {
        // The link on the page carries a session of the shop and isregister=1. The client then
        // shows its welcome first, so the way to the cart goes on only after goBack().
        const QString page = "<a href='loginsuccess://sessionID=" + shop.logIn("new") + "&isregister=1'>好</a>";
        shop.on("/account/login.html").body(page.toUtf8(), "text/html; charset=utf-8");
        tap("去结算(1)");
        tapInPage("好");
        ASSERT_TRUE(comesToRead("恭喜注册成功"));
        goBack();
    } else {
        tap("去结算(1)");
        typeLogin("new", "velora1");
    }
    EXPECT_TRUE(comesToRead("去结算(2)"));
    EXPECT_EQ(shopsCart(), "1401x1 1043x1");
}
