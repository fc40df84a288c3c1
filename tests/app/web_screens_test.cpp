/*
 * Puts the app's web screens through the same troubles: an error, silence, a stranger's page, an
 * endless script and a page process that ends. WebScreenCases describes the screens, enter() opens
 * the current one, and expectAWayOutAndBack() runs a trouble twice, once to leave by Esc and once
 * to recover by the retry button. The faults are set on the sample shop's replies before the
 * screen opens and ended before the retry. A further test holds back a script to see that forms
 * can't be tapped before it has come.
 */
#include "features/checkout/pay_center_view_controller.h"
#include "sampleshop/state/world.h"
#include "shell/screens.h"
#include "shell/share/oauth2_vc.h"
#include "support/local_server.h"
#include "support/shop_test.h"
#include "support/web_processes.h"
#include "ui/controls/spinner.h"
#include "ui/screens/navigation_controller.h"
#include "ui/web/web_page.h"

using namespace sampleshop;

namespace {

// A screen that is a web page, and what its page does to it. Whatever that is, Esc leads out of the screen, and a retry
// leads back to the page once the server is well.
struct WebScreen {
    const char *name;
    const char *owner; // The class that loads the page.
    const char *link; // Or an unlinked screen. Empty: see WebScreens::enter().
    const char *page; // Its path at the sample shop.
    const char *words; // Of the page when it is well.
    bool opensOthersPages = false; // In a screen of their own.
};

// GoogleTest finds this by the argument's namespace, so it has to stand beside WebScreen. Without
// it a failure would print the bytes of the struct.
void PrintTo(const WebScreen &screen, std::ostream *out)
{
    *out << screen.name;
}

// The name is also what is() compares and the end of the test's name, so it must be unique and
// consist of letters, digits or underscores. An entry with an empty link needs a branch in
// enter().
const WebScreen WebScreenCases[] = {
    { "checkout", "H5SettlementViewController", "", "/m/checkout.php", "提交订单" },
    { "payCentre", "PayCenterViewController", "", "/m/pay.php", "还需支付" },
    { "discover", "IWantH5ViewController", "iwant://", "/m/iwant.php", "下雪天，煮一锅热汤。" },
    { "lottery", "PartnerPage", "lottery://actionid=2", "/lottery/home.html", "大乐透" },
    { "betting", "PartnerPage", "betting", "/lottery/bet.html", "红球，选 6 个" },
    { "ticket", "TicketH5ViewController", "ticket://page_id=3601|5", "/m/ticket.php", "中奖了怎么办？", true },
    { "shop", "WebShopViewController", "shop://id=2004", "/m/shop.php", "店长推荐", true },
    { "login", "H5LoginAndRegisterViewController", "login://", "/account/login.html", "微信登录" },
    { "outsideAccount", "VLOAuth2VC", "", "/sina/oauth2/authorize", "允许" },
    { "bookSample", "TryReadViewController", "", "/m/read.php", "试读到此结束" },
    { "anyPage", "VLWebViewController", "", "/m/read.php", "试读到此结束" },
};

class WebScreens : public UnlaunchedShopTest, public testing::WithParamInterface<WebScreen> {
protected:
    // The order counts: the kind of login, the customer and the cart are settled before launch().
    // The login page is the one case that starts without a customer.
    void SetUp() override
    {
        UnlaunchedShopTest::SetUp();
        shop.useWebLogin(is("login"));
        if (!is("login"))
            logIn("lin");
        shop.fillCart("lin", { { 104201 } });
        launch();
    }

    bool is(const char *name) const { return qstrcmp(GetParam().name, name) == 0; }
    Fault onPage() { return shop.on(GetParam().page); }
    bool isWell() const { return !texts().filter(GetParam().words).isEmpty(); }

    void enter()
    {
        const QString link = GetParam().link;
        if (is("checkout"))
            push(screens().settlement({}));
        else if (is("payCentre"))
            payForNewOrder();
        else if (is("outsideAccount"))
            push(make<VLOAuth2VC>(OutsideAccount::Sina));
        else if (is("bookSample"))
            openBookSample();
        else if (is("anyPage"))
            open(shop.address("/m/read.php?pid=1441"));
        else
            link.contains("://") ? open(link) : show(link);
    }

    static void openBookSample()
    {
        open("product://pid=1401");
        tap(" 试读");
    }

    // The order is placed directly in the sample shop, so no checkout page has to work first. A
    // test enters twice, which is why the cart is filled and isPlaced is reset each time.
    void payForNewOrder()
    {
        shop.withWorld([](World &world) {
            Customer &lin = *world.findCustomer("lin");
            lin.cart.lines = { { 104201 } };
            lin.settlement.isPlaced = false;
            ASSERT_EQ(placeOrder(world, lin), QString());
        });
        const Package package = shop.orders("lin").last().packages.first();
        push(make<PayCenterViewController>(QList<OrderAmount> { { idText(package.id), yuanText(package.payable()) } }));
    }

    // The screens word their retry differently. The result is the label that shows, ready to be
    // tapped, or an empty text if there is none.
    static QString retryButton()
    {
        for (const char *words : { "刷新一下", "刷新", "重试" }) {
            if (reads(words))
                return words;
        }
        return {};
    }

    // A spinner that is in view but stands still doesn't count.
    static bool isWaiting()
    {
        return frontView([](ui::View &view) {
            const auto *const spinner = dynamic_cast<ui::Spinner *>(&view);
            return spinner && spinner->isSpinning();
        });
    }

    // The name of a test with a parameter is like "aProcessThatEnds/shop", and the part before the
    // slash names the trouble for the saved picture.
    static QString troubleName()
    {
        return QString(testing::UnitTest::GetInstance()->current_test_info()->name()).section('/', 0, 0);
    }

    // A result of this type lets a failure list the texts on the screen at the place of the
    // calling assertion.
    static testing::AssertionResult comesToOfferARetry()
    {
        return inDueTime([] { return !retryButton().isEmpty(); })
            ? testing::AssertionSuccess()
            : testing::AssertionFailure() << qPrintable(texts().join(" | "));
    }

    void expectAWayOutAndBack(const std::function<Fault()> &spoil, const std::function<void()> &then = {})
    {
        for (const bool leaves : { true, false }) {
            // The fault is set anew in each round because the round before has ended it.
            Fault misfortune = spoil();
            enter();
            if (then)
                then();
            ASSERT_TRUE(comesToOfferARetry());
            EXPECT_FALSE(isWaiting());
            EXPECT_TRUE(texts().filter("提交了订单").isEmpty()) << "Nobody can have ordered yet";
            savePicture("web-" + troubleName() + '-' + GetParam().name);
            // The fault lasts until this call, so a retry tapped any earlier would run into it
            // again.
            misfortune.end();
            if (!leaves) {
                tap(retryButton());
                EXPECT_TRUE(eventually([this] { return isWell(); })) << qPrintable(texts().join(" | "));
                EXPECT_TRUE(eventually([] { return retryButton().isEmpty(); }));
            }
            expectEscToLeadOut();
        }
    }

    static void expectEscToLeadOut()
    {
        ui::Customer::pressKey(Qt::Key_Escape);
        // No web page among the views means that the screen is gone, once its closing animation
        // has been skipped.
        EXPECT_TRUE(eventually([] {
            skipAnimations();
            return !findView<ui::WebPage>();
        }));
    }
};

}

TEST_P(WebScreens, anErrorInPlaceOfThePage)
{
    expectAWayOutAndBack([this] { return onPage().status(503).always(); });
}

TEST_P(WebScreens, aServerThatNeverAnswers)
{
    expectAWayOutAndBack([this] { return onPage().hold().always(); });
}

TEST_P(WebScreens, aStrangersPageInItsPlace)
{
    LocalServer hotel;
    hotel.on("/welcome", { "<p>酒店网络</p><form><input><button>登录</button></form>" });
    // The other host name leads to the same machine but gives the page a host of its own.
    const QByteArray address = hotel.url("/welcome").replace("127.0.0.1", "hotel.localhost").toUtf8();
    // The shop's page itself arrives in good order and only its script leads away, so no error
    // status gives the trouble away.
    const auto divert
        = [&] { return onPage().body("<script>location = '" + address + "'</script>", "text/html").always(); };
    if (is("anyPage") || is("bookSample")) { // Nobody is a stranger here.
        divert();
        enter();
        ASSERT_TRUE(comesToRead("酒店网络"));
        return expectEscToLeadOut();
    }
    // Where the stranger's page gets a screen of its own, going back returns to the web screen,
    // and that is where the retry is expected.
    expectAWayOutAndBack(divert, [] {
        ASSERT_TRUE(comesToRead("酒店网络"));
        if (GetParam().opensOthersPages)
            goBack();
    });
}

TEST_P(WebScreens, aScriptThatDoesNotEnd)
{
    expectAWayOutAndBack([this] { return onPage().body("<script>for (;;);</script>", "text/html").always(); });
}

TEST_P(WebScreens, aProcessThatEnds)
{
    // The trouble here comes from endPageProcesses(), but the helper needs a fault to end, so it
    // gets one on a path that belongs to none of the screens.
    expectAWayOutAndBack([this] { return shop.on("/nowhere").status(503); },
        [this] {
            ASSERT_TRUE(eventually([this] { return isWell(); }));
            endPageProcesses();
        });
}

// The browser would send it as it is. On a busy machine a page can be tapped before its scripts run.
TEST_F(ShopTest, aFormIsOutOfReachUntilTheScriptThatSendsItHasCome)
{
    // The value of the block is its last expression. A hidden button has no client rects and is
    // passed over; the point 5 pixels inside the visible one then tells whether the form or
    // something on top of it would get the tap.
    constexpr auto IsInReach = R"js({
        const button = [...document.querySelectorAll('form button')].find(each => each.getClientRects().length);
        const { x, y } = button.getBoundingClientRect();
        !!document.elementFromPoint(x + 5, y + 5).closest('form')
    })js";
    // The request is synchronous, so the text is there when the script returns. It is the source
    // as sent, not the document as changed by its scripts.
    constexpr auto Source = R"js({
        const request = new XMLHttpRequest;
        request.open('GET', location, false);
        request.send();
        request.responseText
    })js";
    const auto inPage = [](const QString &script) {
        return await<QString>([&](auto done) { findView<ui::WebPage>()->run(script, done); });
    };
    const struct {
        std::function<void()> open;
        const char *page;
    } cases[] = {
        { [] { push(screens().settlement({})); }, "/m/checkout.php" },
        { [] { open("shop://id=2004"); }, "/m/shop.php" },
        { [] { show("betting"); }, "/lottery/bet.html" },
        { [] { VLTabBarController::current()->present(screens().webLogin({})); }, "/account/login.html" },
    };
    logIn("lin");
    shop.fillCart("lin", { { 104201 } });
    for (const auto &[open, page] : cases) {
        open();
        ASSERT_TRUE(eventually([&] { return !sent(page).isEmpty() && !findView<ui::WebPage>()->isLoading(); }));
        QString source = inPage(Source);
        // A plain script tag stops the parser until the file has come, so the form is already
        // there while the script that follows it has yet to run.
        source.insert(source.indexOf("<script>", source.indexOf("<form")), "<script src='/late.js'></script>");
        shop.on(page).body(source.toUtf8(), "text/html; charset=utf-8");
        Fault script = shop.on("/late.js").body("", "text/javascript").hold();
        findView<ui::WebPage>()->run("location.reload()");
        // The hit shows that the reloaded page has asked for the script. Without this wait the
        // checks could still look at the old page.
        ASSERT_TRUE(eventually([&] { return script.hits() == 1; })) << page;
        EXPECT_TRUE(eventually([&] { return inPage(IsInReach) == "false"; })) << page;
        script.release();
        EXPECT_TRUE(eventually([&] { return inPage(IsInReach) == "true"; })) << page;
    }
}

INSTANTIATE_TEST_SUITE_P(
    , WebScreens, testing::ValuesIn(WebScreenCases), [](const auto &screen) { return screen.param.name; });
