/*
 * Drives the web view, its page frame and its controller against a local server, and checks what a
 * customer can read, tap and type while pages load, fail or are broken off. A test scripts the
 * server's answers by path, loads an address and waits with eventually() for a text or for
 * hasPage(). Further loads are then started by script, by a tap or by a reload, and the server may
 * answer them, hang up or stay silent. Without a page a failure offers a retry; with one, the page
 * stays and a message or the doubt action tells of it.
 */
#include "core/support/views.h"
#include "kit/overlays/overlay_test.h"
#include "kit/web/web_view.h"
#include "kit/web/web_view_controller.h"
#include "support/local_server.h"
#include "support/waiting.h"
#include "support/web_processes.h"
#include "ui/controls/progress_bar.h"
#include "ui/controls/spinner.h"
#include "ui/entry/focus.h"

using WebView = OverlayTest;

TEST_F(WebView, opensNothingButWebAddresses)
{
    const std::pair<QString, QString> cases[] = {
        { "https://shop.invalid/a", "https://shop.invalid/a" },
        { "", "https://shop.invalid/a" },
        { "shop.invalid/?next=http://b", "http://shop.invalid/?next=http://b" },
        { "file:///etc/passwd#http://", "http://file:///etc/passwd#http://" },
    };
    const auto view = make<VLWebView>(page().bounds());
    for (const auto &[given, loaded] : cases) {
        view->showWebforURL(given);
        EXPECT_EQ(view->webShowURL(), loaded);
    }
}

TEST_F(WebView, screenPrefersItsAddressToItsText)
{
    Clock::resume();
    LocalServer server;
    server.on("/help", { "<p>帮助中心</p>" });
    // Given both, the address wins over the text. With an empty address, as in the second push,
    // the text itself becomes the page.
    screen->push(make<VLWebViewController>(server.url("/help"), "<p>条款</p>"), ui::Animated::No);
    EXPECT_TRUE(eventually([] { return ui::Customer::reads("帮助中心"); }));
    screen->push(make<VLWebViewController>("", "<p>条款</p>"), ui::Animated::No);
    EXPECT_TRUE(eventually([] { return ui::Customer::reads("条款"); }));
}

TEST_F(WebView, offersARetryOnlyWhileItHasNoPage)
{
    using ui::Customer::reads;
    Clock::resume();
    LocalServer server;
    // The first load is hung up on, so the view has no page to fall back on and must offer the
    // retry.
    server.on("/help", { .delivery = LocalServer::Delivery::HungUp });
    VLWebView &view = page().add(make<VLWebView>(page().bounds()));
    view.showWebforURL(server.url("/help"));
    ASSERT_TRUE(eventually([] { return reads("刷新一下"); }));

    // A new answer for the same path replaces the old one, so the retry loads the address that has
    // just failed.
    server.on("/help", { "<a href=/more>帮助中心</a>" });
    tapAndSettle("刷新一下");
    ASSERT_TRUE(eventually([] { return reads("帮助中心") && !reads("刷新一下"); }));

    server.on("/more", { .delivery = LocalServer::Delivery::HungUp });
    view.page().run("location.href = '/more'");
    // This time a page is there already. The failure is told by a message, the old page stays
    // readable, and no retry covers it.
    ASSERT_TRUE(eventually([] { return reads("页面加载失败"); }));
    EXPECT_TRUE(reads("帮助中心"));
    EXPECT_FALSE(reads("刷新一下"));
}

TEST_F(WebView, aLinkWhoseServerNeverAnswersLeavesItsPageAsItIs)
{
    using ui::Customer::reads;
    LocalServer server;
    server.on("/", { "<form method=post action=/order><button>下单</button></form>" });
    server.on("/order", { .delivery = LocalServer::Delivery::Never });
    // A frame without a doubt action shows the failure message; a frame with one calls it instead,
    // as the order may have reached the server. Each round removes its frame at the end, or the
    // next would find the texts of the last one.
    for (const bool mayOrder : { false, true }) {
        PageFrame &frame = page().add(make<PageFrame>(page().bounds()));
        frame.setUp({ .doubt = mayOrder ? noting("doubt") : Action<>() });
        frame.load({ server.url() });
        ASSERT_TRUE(eventually([&] { return frame.hasPage(); }));
        frame.page().run("document.forms[0].submit()");
        EXPECT_TRUE(inDueTime([&] { return mayOrder ? heard() == "doubt " : reads("页面加载失败"); }));
        // The frame has given the load up by itself, though the server still holds the request
        // open.
        EXPECT_FALSE(frame.page().isLoading());
        EXPECT_TRUE(eventually([] { return reads("下单"); }));
        EXPECT_FALSE(reads("刷新一下"));
        frame.removeFromSuperview();
    }
}

TEST_F(WebView, theClientsBarsShowUntilThePageIsDrawn)
{
    using ui::Customer::reads;
    LocalServer server;
    server.on("/", { "<a href=/>提交订单</a>" });
    screen->setTitle("订单结算");
    // With the screen's own bar hidden, the title can only be read from the bar that the frame
    // shows.
    screen->setBarHidden(true);
    const auto frame = make<PageFrame>();
    frame->setUp({ .showsBar = true });
    frame->fill(*screen);
    frame->load({ server.url() });
    // Progress is above zero straight after load(), before the server can have answered.
    EXPECT_GT(VLFunction::findAllSpecifyViewByClass<ui::ProgressBar>(*frame).first()->progress(), 0);
    ASSERT_TRUE(eventually([&] { return frame->hasPage(); }));
    EXPECT_TRUE(reads("订单结算"));
    // The bar can still be seen here, but a touch on its title already lands in the page below it.
    EXPECT_TRUE(ui::window().hitTest(frameOf("订单结算").center())->isInside(frame->page()));
    settle();
    EXPECT_FALSE(reads("订单结算"));
}

TEST_F(WebView, noKeyboardLiesOverTheRetryOfAPageThatBreaksWhileTheCustomerTypes)
{
    Clock::resume();
    LocalServer server;
    // The input fills the whole page, so a tap on the middle is sure to hit it.
    server.on("/", { "<input style='position: fixed; inset: 0; width: 100%; height: 100%'>" });
    VLWebView &view = page().add(make<VLWebView>(page().bounds()));
    view.showWebforURL(server.url());
    ASSERT_TRUE(eventually([&] { return view.hasPage(); }));
    // Taps again, with half a second for each try, until the page holds the focus.
    ASSERT_TRUE(eventually([&] {
        ui::Customer::tap(ui::Customer::middleOf(view.page()));
        runFor(0.5);
        return ui::Focus::view() == &view.page();
    }));
    // Without its process the view has lost its page, so the retry appears. The focus must be
    // given up along with the page, or the keyboard would stay above the retry.
    endPageProcesses();
    ASSERT_TRUE(eventually([] { return ui::Customer::reads("刷新一下"); }));
    EXPECT_FALSE(ui::Focus::view());
}

TEST_F(WebView, aPageThatTheCustomerWillNotSendAgainStaysWithoutWaiting)
{
    using ui::Customer::reads;
    Clock::resume();
    LocalServer server;
    server.on("/", { "<form method=post action=/order><button>下单</button></form>" });
    server.on("/order", { "<a href=/>已下单</a>" });
    VLWebView &view = page().add(make<VLWebView>(page().bounds()));
    view.showWebforURL(server.url());
    ASSERT_TRUE(eventually([&] { return view.hasPage(); }));
    view.page().run("document.forms[0].submit()");
    // Waits for the end of the load too, so that the spinner seen below can only belong to the
    // reload.
    ASSERT_TRUE(eventually([&] { return reads("已下单") && !view.page().isLoading(); }));

    // The page came from a sent form, so a reload would send it again and the customer is asked
    // first. After the refusal nothing is loading: the spinner must rest and the page must still
    // count as one.
    view.reload();
    tapAndSettle("取消");
    EXPECT_FALSE(VLFunction::findAllSpecifyViewByClass<ui::Spinner>(view).first()->isSpinning());
    EXPECT_TRUE(view.hasPage());
}

TEST_F(WebView, aLoadThatATapBreaksOffHasNotFailedButAFormMayHaveArrived)
{
    // Turns down the item address and notes that it came. Any other address is let through and
    // sets the flag back to false.
    struct Opener : Object, ui::WebDelegate {
        bool shouldLoad(ui::WebPage &, const QString &url, bool) override
        {
            hasOpenedScreen = url == "item://id=1";
            return !hasOpenedScreen;
        }
        bool hasOpenedScreen = false;
    };
    // The news is all that a round may report, in order. A broken-off link says nothing, even
    // where a doubt action is set; a broken-off form reports its doubt before the closing answer.
    const struct {
        const char *departure;
        bool mayOrder;
        const char *news;
    } cases[] = {
        { "location = '/never'", false, "answer " },
        { "location = '/never'", true, "answer " },
        { "document.forms[0].submit()", true, "doubt answer " },
    };
    Clock::resume();
    LocalServer server;
    server.on(
        "/", { "<form method=post action=/order></form><a href='item://id=1' style='position: fixed; inset: 0'>" });
    // The order is answered with a redirect to a path that stays silent. A request for that path
    // therefore proves that the form has arrived, while its load is still open.
    server.on("/order", { .status = 302, .headers = { { "Location", "/never" } } });
    server.on("/never", { .delivery = LocalServer::Delivery::Never });
    for (const auto &[departure, mayOrder, news] : cases) {
        SCOPED_TRACE(departure);
        const auto opener = make<Opener>();
        PageFrame &frame = page().add(make<PageFrame>(page().bounds()));
        frame.setUp({ .doubt = mayOrder ? noting("doubt") : Action<>() });
        frame.setDelegate(opener);
        frame.load({ server.url() });
        ASSERT_TRUE(eventually([&] { return frame.hasPage(); }));
        // The server keeps the requests of earlier rounds, so only a growing count shows that this
        // round's load is under way.
        const qsizetype before = server.requests("/never").size();
        frame.page().run(departure);
        ASSERT_TRUE(eventually([&] { return server.requests("/never").size() > before; }));
        ASSERT_TRUE(eventually([&] {
            ui::Customer::tap(ui::Customer::middleOf(frame));
            runFor(0.5);
            return opener->hasOpenedScreen;
        }));
        // The answer to a last, empty script serves as an end mark. Words are gathered until it
        // comes, so a doubt that was reported before it is found in them.
        frame.page().run("0", { screen.get(), noting("answer") });
        std::string words;
        ASSERT_TRUE(eventually([&] { return (words += heard()).ends_with("answer "); }));
        EXPECT_FALSE(ui::Customer::reads("页面加载失败"));
        EXPECT_EQ(words, news);
        frame.removeFromSuperview();
    }
}

TEST_F(WebView, aFailureTakesThePlaceOfAPageThatCouldOnlyForward)
{
    Clock::resume();
    LocalServer server;
    server.on("/gone", { .delivery = LocalServer::Delivery::HungUp });
    VLWebView &view = page().add(make<VLWebView>(page().bounds()));
    // Neither page holds a link, a form or an input, unlike the pages on which other tests wait
    // for hasPage(). So the failure doesn't leave them standing, as it does with a real page, but
    // puts the retry in their place.
    for (const char *const forwarder : { "<script>setTimeout(() => location = '/gone', 300)</script>",
             "<meta http-equiv=refresh content='1; /gone'><p>请稍候</p><script></script>" }) {
        server.on("/", { forwarder });
        view.showWebforURL(server.url());
        // In the second round the retry of the first is still there. Without this wait it would
        // pass for the new one.
        ASSERT_TRUE(eventually([] { return !ui::Customer::reads("刷新一下"); }));
        EXPECT_TRUE(eventually([] { return ui::Customer::reads("刷新一下"); })) << forwarder;
    }
}

TEST_F(WebView, aLongHostIsNamedByItsOwner)
{
    Clock::resume();
    LocalServer server;
    server.on("/", { "<a href=/>登录</a>" });
    PageFrame &frame = page().add(make<PageFrame>(page().bounds()));
    frame.setUp({ .hosts = { "www.velora-shop.com" } });
    const auto headerOf = [&](const QString &host) {
        // Names that end in "localhost" lead to this machine, so the local server answers for both
        // hosts.
        frame.load({ server.url().replace("127.0.0.1", host) });
        EXPECT_TRUE(eventually([&] { return ui::Customer::reads(host); }));
        const ui::View *const name = ui::Customer::viewReading(host);
        return name ? name->snapshot().pixels() : QImage();
    };
    const QString owner = ".account-check.evil.localhost";
    // The hosts differ only at their front. Equal pixels mean that the front isn't drawn, so a
    // host that merely begins with a listed name can't be taken for it.
    EXPECT_EQ(headerOf("www.velora-shop.com" + owner), headerOf("www.some-other-bank.com" + owner));
}
