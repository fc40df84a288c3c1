/*
 * Drives a web page against local servers and checks what it may do to the customer: post an order
 * again, reach local files or the engine's own pages, hide who sent a link, or hold the screen
 * with alerts. Tests put up a page, act through its scripts or as the customer, and then look from
 * two sides: the events the delegate was told, and the requests that reached the server. The
 * second side counts where money or secrets are at stake, since a request may leave without any
 * event. Events and requests pile up during a test, so loops clear the events and compare requests
 * with an earlier count.
 */
#include "base/clock.h"
#include "base/files.h"
#include "device/stand_ins.h"
#include "net/http.h"
#include "support/customer.h"
#include "support/waiting.h"
#include "web_fixture.h"

#include <gmock/gmock.h>

using Safety = WebTest;
using ui::Customer::reads;

// The id makes the form a global name in the page, which is how form.submit() finds it.
static const QByteArray OrderForm = "<form id=form method=post action=/order><input name=sum value=5></form>";
static const QString ResendQuestion = "再次提交表单可能会重复下单或付款。";

// Half a second of clock time passes on each side of the tap, so that the alert can come before it
// and go after it.
static void answerAlert(const QString &button)
{
    Clock::advance(0.5);
    ui::Customer::tap(button);
    Clock::advance(0.5);
}

// HTTP clients commonly repeat a request when a connection they had kept open closes without an
// answer. For an order that could mean paying twice, so the test offers a kept connection and then
// loses the answer.
TEST_F(Safety, aFormWhoseAnswerIsLostGoesOutOnce)
{
    // As any server does, this one keeps a connection open unless it is asked not to.
    server.answer("/page", [](const LocalServer::Request &request) {
        // The icon is a data URL, so that no request for a favicon goes to the server and takes up
        // the kept connection.
        LocalServer::Reply reply { OrderForm + "<link rel=icon href='data:,'>" };
        if (request.header("Connection") != "close")
            reply.headers = { { "Keep-Alive", "timeout=60" } };
        return reply;
    });
    server.on("/order", { .delivery = LocalServer::Delivery::HungUp });
    open("/page");
    page->run("form.submit()");
    EXPECT_TRUE(hears("ask /order, start, fail"));
    EXPECT_EQ(server.requests("/order").size(), 1);

    // The failed order did not become the current page: a reload asks for /page, and the order
    // count stays at 1.
    page->reload();
    EXPECT_TRUE(hears("ask /page, start, finish"));
    // The same rule for fetch: the count goes from 1 to 2, and a silent repeat would make it 3.
    // The closing 0 gives the script a plain value instead of a promise.
    page->run("fetch('/order', { method: 'POST', body: 'sum=5' }).catch(() => window.hasFailed = true); 0");
    EXPECT_TRUE(comesTrue("window.hasFailed"));
    EXPECT_EQ(server.requests("/order").size(), 2);
}

TEST_F(Safety, aPageStillReachesAnotherHostThatLetsIt)
{
    // A second server is another origin, so the script may read its answer only because of the
    // header that allows it. This guards against limits so tight that they break ordinary pages.
    LocalServer other;
    other.on("/price", { .body = "5", .headers = { { "Access-Control-Allow-Origin", "*" } } });
    show("");
    page->run("fetch('" + other.url("/price") + "').then(reply => reply.text()).then(text => window.price = text); 0");
    EXPECT_TRUE(comesTrue("window.price === '5'"));
    EXPECT_EQ(other.requests().size(), 1);
}

// Refusing must still end the reload, hence start and finish without an ask, and leave the count
// at 1. Agreeing sends the form again and makes it 2.
TEST_F(Safety, reloadingPostsAgainOnlyIfTheCustomerAgrees)
{
    server.on("/order", { "placed" });
    show(OrderForm);
    page->run("form.submit()");
    ASSERT_TRUE(hears("ask /order, start, finish"));

    page->reload();
    ASSERT_TRUE(eventually([] { return reads(ResendQuestion); }));
    answerAlert("取消");
    EXPECT_TRUE(hears("start, finish"));
    EXPECT_EQ(server.requests("/order").size(), 1);

    page->reload();
    answerAlert("再次提交");
    EXPECT_TRUE(hears("ask /order, start, finish"));
    EXPECT_EQ(server.requests("/order").size(), 2);

    // The question is due even when the answer was lost, since the order may have arrived.
    // Refusing then ends in fail, as there is no page to finish with.
    server.on("/lost", { .delivery = LocalServer::Delivery::HungUp });
    page->load({ .url = server.url("/lost"), .method = "POST", .body = "sum=5" });
    ASSERT_TRUE(hears("ask /lost, start, fail"));
    page->reload();
    answerAlert("取消");
    EXPECT_TRUE(hears("start, fail"));
    EXPECT_EQ(server.requests("/lost").size(), 1);
}

TEST_F(Safety, aPageThatAFormWasRedirectedToReloadsWithoutAQuestion)
{
    // A 303 turns the post into a GET of /placed. Reloading therefore repeats only that GET, and
    // no question is needed.
    server.on("/order", { .status = 303, .headers = { { "Location", "/placed" } } });
    server.on("/placed", { "placed" });
    show(OrderForm);
    page->run("form.submit()");
    ASSERT_TRUE(hears("ask /order, start, ask /placed, finish"));
    page->reload();
    EXPECT_TRUE(hears("ask /placed, start, finish"));
    EXPECT_EQ(server.requests("/order").size(), 1);
}

TEST_F(Safety, historyNeverPostsAgain)
{
    server.on("/next", { "next" });
    // An answer marked no-store may not be kept, so going back has no stored copy to rely on,
    // which is where a second post would be likeliest.
    for (const QByteArray caching : { "private", "no-store" }) {
        SCOPED_TRACE(caching.toStdString());
        server.on("/order", { .body = "placed", .headers = { { "Cache-Control", caching } } });
        // The server counts over both rounds, so each round compares with its own start.
        const qsizetype before = server.requests("/order").size();
        show(OrderForm);
        page->run("form.submit()");
        ASSERT_TRUE(hears("ask /order, start, finish"));
        open("/next");
        page->goBack();
        // Only the number of events is awaited, not their text. Clearing them keeps them out of
        // the next round.
        ASSERT_TRUE(eventually([&] { return delegate->events.size() >= 3; }));
        delegate->events.clear();
        EXPECT_EQ(server.requests("/order").size(), before + 1);
    }
}

TEST_F(Safety, noWayLeadsToALocalFileOrIntoTheEngine)
{
    const QString secret = Files::temporary() + "/secret.html";
    // If the file were ever shown, its image would ask the server for /opened. That request gives
    // away an opening in any window or frame, even one the test cannot see.
    ASSERT_TRUE(Files::write(secret, ("<img src='" + server.url("/opened") + "'>").toUtf8()));
    const QString links[] = { "file://" + secret, "view-source:file://" + secret, "chrome://gpu" };
    // Three targets are tried, the page itself, a new window and a frame, first directly and then
    // through a redirect by the server. With three links this makes 21 cases.
    const QString ways[] = {
        "location.href = '%1'",
        "a.target = '_blank'; a.href = '%1'; a.click()",
        "window.open('%1'); 0",
        "frame.src = '%1'",
        "location.href = '/leaves'",
        "window.open('/leaves'); 0",
        "frame.src = '/leaves'",
    };
    for (const QString &link : links) {
        server.on("/leaves", { .status = 302, .headers = { { "Location", link.toUtf8() } } });
        for (const QString &way : ways) {
            // The last three ways hold no %1 and stay as they are; for them the link is in the
            // redirect set above.
            const QString script = QString(way).replace("%1", link);
            SCOPED_TRACE(script.toStdString() + ", " + link.toStdString());
            delegate->events.clear();
            show("<a id=a>link</a><iframe id=frame></iframe>");
            valueOf(script);
            // A navigation may begin only after its script has returned. Without this pause
            // isLoading() could be false because nothing had started yet.
            runFor(0.05);
            ASSERT_TRUE(eventually([&] { return !page->isLoading(); }));
            EXPECT_THAT(page->url().toStdString(),
                testing::AnyOf(server.url("/page").toStdString(), testing::StartsWith("about:blank")));
        }
    }
    EXPECT_TRUE(server.requests("/opened").isEmpty());
    EXPECT_TRUE(device::StandIns::record().isEmpty());
}

// Text given to loadHtml() is announced under the address that comes with it. A page that leads to
// a data URL of its own must not be announced under that address, nor change the page's URL, nor
// get its image loaded.
TEST_F(Safety, aPageCannotPassOffATextOfItsOwnAsOurs)
{
    const QString forged = "data:text/html,<img src=" + server.url("/opened") + ">";
    page->loadHtml("ours", server.url("/trusted/"));
    ASSERT_TRUE(hears("ask /trusted/, start, finish"));
    for (const QString way : { "location.href = '%1'", "window.open('%1'); 0" }) {
        show("");
        valueOf(way.arg(forged));
        runFor(0.2);
        EXPECT_THAT(std::exchange(delegate->events, {}), testing::Not(testing::Contains("ask /trusted/")));
        EXPECT_EQ(page->url(), server.url("/page"));
    }
    EXPECT_TRUE(server.requests("/opened").isEmpty());
}

TEST_F(Safety, aStrangerIsAlwaysAmongTheSendersOfItsLink)
{
    LocalServer stranger;
    stranger.on("/leaves", { .status = 302, .headers = { { "Location", "login://token=1" } } });
    stranger.on("/inner", { "<script>location.href = 'login://token=1'</script>" });
    stranger.on("/top", { "<script>top.location.href = 'login://token=1'</script>" });
    stranger.on("/window", { "<script>window.open('login://token=1')</script>" });
    stranger.on("/nested", { "<iframe srcdoc='<script>location.href = `login://token=1`</script>'></iframe>" });
    QStringList senders;
    // The senders are read while the question is being asked. The answer is set anew for each
    // event, so that only login links are refused and the pages leading to them still load.
    delegate->onEvent = [&](const QString &event) {
        delegate->allows = !event.contains("login:");
        if (!delegate->allows)
            senders = page->linkSource().senders;
    };
    const auto sendersAfter = [&](const QString &script) {
        senders.clear();
        delegate->events.clear();
        // Without allow-same-origin the frame has an opaque origin, which does not name its
        // server. The sender must be known by other means.
        show("<iframe id=frame sandbox='allow-scripts allow-top-navigation allow-popups'></iframe>");
        page->run(script);
        EXPECT_TRUE(eventually([&] { return !senders.isEmpty(); })) << script.toStdString();
        return senders;
    };

    // For comparison, a link from the page itself has that page as its only sender.
    EXPECT_EQ(sendersAfter("location.href = 'login://token=1'"), QStringList(server.url("/page")));
    // The stranger sends the link by redirect, from within a frame, through the top page, through
    // a new window, and from a srcdoc frame, whose own address is only about:srcdoc. Its address
    // must be among the senders each time.
    const std::pair<QString, QString> cases[] = { { "location.href = '%1'", "/leaves" },
        { "window.open('%1'); 0", "/leaves" }, { "frame.src = '%1'", "/leaves" }, { "frame.src = '%1'", "/inner" },
        { "frame.src = '%1'", "/top" }, { "frame.src = '%1'", "/window" }, { "frame.src = '%1'", "/nested" } };
    for (const auto &[way, path] : cases)
        EXPECT_THAT(sendersAfter(way.arg(stranger.url(path))), testing::Contains(stranger.url(path)))
            << qPrintable(way);
}

TEST_F(Safety, aPageThatAsksWhereTheCustomerIsHearsNo)
{
    show("");
    // A missing position and a timeout arrive through the same callback with other codes, so the
    // code is compared.
    page->run("navigator.geolocation.getCurrentPosition(() => {}, error => refusal = error.code)");
    EXPECT_TRUE(comesTrue("refusal === GeolocationPositionError.PERMISSION_DENIED"));
}

TEST_F(Safety, aPageCannotHoldTheCustomerWithEndlessAlerts)
{
    const auto countAlerts = [] {
        int count = 0;
        // The limit of 10 ends the count even if alerts kept coming.
        for (; reads("别走") && count < 10; ++count)
            answerAlert("确定");
        return count;
    };
    show("");
    waitUntilItTakesTouches();
    valueOf("for (let i = 0; i < 50; ++i) alert('别走')");
    // Of 50 alerts three are shown. After that confirm() is answered with false unseen, and a
    // telephone link fails without reaching the device.
    ASSERT_EQ(countAlerts(), 3);
    EXPECT_EQ(valueOf("confirm('别走')"), "false");
    page->run("location.href = 'tel:4001234'");
    EXPECT_TRUE(hears("ask tel:4001234, start, fail"));
    EXPECT_TRUE(device::StandIns::record().isEmpty());

    // A touch on the page shows that the customer is still taking part, and alerts are let through
    // again.
    ui::Customer::tap(inWindow({ 100, 100 }));
    valueOf("alert('别走')");
    EXPECT_EQ(countAlerts(), 1);
}
