/*
 * Buys goods from a product page or the cart, in a web or a native checkout, and lets the session
 * expire at one of three moments. The shop's first answer is held back, so that the expiry falls
 * exactly before or after the request arrives. After a new login the purchase must go on to a
 * single order with the goods chosen at first.
 */
#include "base/configuration.h"
#include "features/cart/cart_fixture.h"
#include "sampleshop/state/world.h"
#include "ui/web/web_page.h"

namespace {

enum class From { Product, Cart };
enum class Checkout { Page, Native };
enum class Lapse { BeforeBuying, BeforeCheckout, BeforeSubmission };

// A customer buys something while the shop forgets the login.
class PurchaseTest : public CartTest, public testing::WithParamInterface<std::tuple<From, Checkout, Lapse>> {
protected:
    // One product of the cart isn't ticked, and another is bought from its page.
    void chooseGoods(From from)
    {
        // Two of Plain stay ticked and one Book is unticked, hence "去结算(2)" later on.
        openCart({ { Plain, 2 }, { Book } });
        tapAt(rowOf(Book) + TickBox);
        if (from == From::Product)
            open("product://pid=" + QString::number(OfMerchant));
        waitForReplies();
    }

    void submit() const { isNative_ ? tap("提交订单") : tapInPage("提交订单"); }

    void logInAgain() const
    {
        // Requests are counted before the login is typed, so that only a checkout fetched again
        // afterwards ends the wait.
        const char *const flow = isNative_ ? "get_order_flow" : "/m/checkout.php";
        ASSERT_TRUE(comesToRead("登录"));
        const qsizetype before = shop.requests(flow).size();
        typeLogin("new", "velora1");
        ASSERT_TRUE(eventually([&] { return shop.requests(flow).size() > before; }));
        // A native checkout has no web page, so isNative_ is tested first and findView isn't
        // reached.
        ASSERT_TRUE(eventually([&] { return isNative_ || !findView<ui::WebPage>()->isLoading(); }));
        waitForReplies();
    }

    const bool isNative_ = std::get<Checkout>(GetParam()) == Checkout::Native;
};

}

// Makes 2 x 2 x 3 = 12 purchases.
INSTANTIATE_TEST_SUITE_P(Purchases, PurchaseTest,
    testing::Combine(testing::Values(From::Product, From::Cart), testing::Values(Checkout::Page, Checkout::Native),
        testing::Values(Lapse::BeforeBuying, Lapse::BeforeCheckout, Lapse::BeforeSubmission)));

TEST_P(PurchaseTest, endsInTheOrderThatWasInView)
{
    const auto from = std::get<From>(GetParam());
    const auto lapse = std::get<Lapse>(GetParam());
    Configuration::overlay(Value::dictionary({ { "native_checkout", isNative_ } }));
    shop.withWorld(
        [](sampleshop::World &world) { world.findCustomer("new")->addresses = world.findCustomer("lin")->addresses; });
    chooseGoods(from);

    // Held before the tap. With BeforeCheckout the session thus expires when the request has
    // arrived but isn't answered yet.
    auto answer = shop.on(from == From::Product ? "one_click_buying" : "cart_uncheck_items").hold();
    if (lapse == Lapse::BeforeBuying)
        shop.expireSessions();
    tap(from == From::Product ? "立即购买" : "去结算(2)");
    ASSERT_TRUE(eventually([&] { return answer.hits() == 1; }));
    if (lapse == Lapse::BeforeCheckout)
        shop.expireSessions();
    answer.release();

    // Here the first submission only brings up the login, and the one after logInAgain makes the
    // order.
    if (lapse == Lapse::BeforeSubmission) {
        ASSERT_TRUE(comesToReadPart("提交订单"));
        waitForReplies();
        shop.expireSessions();
        submit();
    }
    logInAgain();
    submit();
    ASSERT_TRUE(eventually([this] { return shop.orders("new").size() == 1; }));

    const sampleshop::OrderLine line = shop.orders("new").first().packages.first().lines.first();
    EXPECT_EQ(line.item, from == From::Product ? OfMerchant : Plain);
    EXPECT_EQ(line.count, from == From::Product ? 1 : 2);
    // Buying from the page leaves the cart as it was. Buying from the cart takes the two 1043 out
    // and leaves the unticked 1401.
    EXPECT_EQ(shopsCart(), from == From::Product ? "1043x2 1401x1" : "1401x1");
}
