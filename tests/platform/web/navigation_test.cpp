/*
 * Follows a web page through links, loads, redirects, history and failures, against a local
 * server. The delegate is asked about each address, hears start, finish or fail, and may refuse;
 * its events, joined into one line, are what most tests compare. Servers that answer late or not
 * at all hold a load at a chosen moment, so that something else can happen in the middle of it.
 * Tests therefore often wait until a request has reached the server before they go on. A variable
 * set by a page's script shows later whether that page is still the same one.
 */
#include "web_fixture.h"

#include "base/files.h"
#include "device/stand_ins.h"
#include "net/reach.h"
#include "support/customer.h"

#include <QElapsedTimer>
#include <QSemaphore>
#include <QThread>

using Navigation = WebTest;
using Delivery = LocalServer::Delivery;

// The link may have any scheme, so a redirect can also lead out of the web.
static LocalServer::Reply redirectTo(const QByteArray &link)
{
    return { .status = 302, .headers = { { "Location", link } } };
}

// Gives a script, not a frame. The address stands between single quotes as it is and so must not
// contain one.
static QString addFrame(const QString &address)
{
    return "document.body.append(Object.assign(document.createElement('iframe'), { src: '" + address + "' }))";
}

TEST_F(Navigation, everyLinkIsAskedAboutWithItsTextAndRefusingChangesNothing)
{
    // What the page writes and what the delegate hears. The scheme becomes lower case and Chinese
    // is percent-encoded, but %2D stays as written. A scheme can't contain an underscore, so
    // "my_link" is read as a path on the page's server and gains a slash.
    const std::pair<QString, QString> links[] = {
        { "item://id=1", "item://id=1" },
        { "Item://id=1&from=A|b", "item://id=1&from=A|b" },
        { "search://word=图书", "search://word=%E5%9B%BE%E4%B9%A6" },
        { "my_link://page=2", "/my_link://page=2" },
        { "/other?a=%2D", "/other?a=%2D" },
    };
    // The ids of the elements serve as global variables here. The 0 after opening a window makes
    // the script's result a plain number instead of a window.
    const QString ways[] = {
        "location.href = '%1'",
        "a.target = ''; a.href = '%1'; a.click()",
        "a.target = '_blank'; a.href = '%1'; a.click()",
        "window.open('%1'); 0",
        "form.action = '%1'; form.submit()",
        "frame.src = '%1'",
    };
    show("<a id=a>link</a><form id=form method=post></form><iframe id=frame></iframe><script>kept = 1</script>");
    delegate->allows = false;
    for (const auto &[link, heard] : links) {
        for (const QString &way : ways) {
            // The link is put in by a single replacement, so percent signs of its own, as in %2D,
            // are left alone.
            page->run(way.arg(link));
            EXPECT_TRUE(hears("ask " + heard)) << way.arg(link).toStdString();
        }
    }
    // The variable and the missing way back show that the first page is still there after all
    // thirty refusals.
    EXPECT_EQ(valueOf("kept"), "1");
    EXPECT_EQ(page->url(), server.url("/page"));
    EXPECT_FALSE(page->isLoading());
    EXPECT_FALSE(page->canGoBack());
    EXPECT_TRUE(server.requests("/other").isEmpty());
}

TEST_F(Navigation, eachLoadHasOneStartAndOneEnd)
{
    server.on("/error", { .body = "sorry", .status = 500 });
    server.on("/bare-error", { .status = 500 });
    server.on("/moved", redirectTo("/error"));
    server.on("/leaves", redirectTo("item://id=1"));
    server.on("/framed", { "<iframe src=/error></iframe>" });
    server.on("/nothing", { .status = 204 });
    server.on("/file", { .body = "PK", .type = "application/zip" });
    // The old page stays after a jump inside it and after each load that fails. An error from the
    // server is no failure: the load finishes, with "error page" after it, even without a body. An
    // error in a frame doesn't count for the page around it.
    const struct {
        QString address;
        QString events;
        bool keepsOldPage;
    } cases[] = {
        { server.url("/error"), "ask /error, start, finish, error page", false },
        { server.url("/bare-error"), "ask /bare-error, start, finish, error page", false },
        { server.url("/moved"), "ask /moved, start, ask /error, finish, error page", false },
        { server.url("/framed"), "ask /framed, start, ask /error, finish", false },
        { server.url("/page#end"), "ask /page#end, start, finish", true },
        { "about:blank", "ask about:blank, start, finish", false },
        { server.url("/leaves"), "ask /leaves, start, ask item://id=1, fail", true },
        { server.url("/nothing"), "ask /nothing, start, fail", true },
        { server.url("/file"), "ask /file, start, fail", true },
        { "HTTP://127.0.0.1:2?q=书", "ask HTTP://127.0.0.1:2?q=书, start, fail", true },
        { "http://[broken", "ask http://[broken, start, fail", true },
        { "item://id=1", "ask item://id=1, start, fail", true },
        { "file:///etc/passwd", "ask file:///etc/passwd, start, fail", true },
    };
    for (const auto &[address, events, keepsOldPage] : cases) {
        SCOPED_TRACE(address.toStdString());
        // Marks the page before each load, since earlier cases may have replaced it.
        show("<script>isOld = true</script>");
        page->load({ address });
        // Loading is true as soon as the call returns, even for addresses that are bound to fail.
        EXPECT_TRUE(page->isLoading());
        EXPECT_TRUE(hears(events));
        EXPECT_FALSE(page->isLoading());
        EXPECT_EQ(valueOf("window.isOld ?? false"), keepsOldPage ? "true" : "false");
    }
}

TEST_F(Navigation, aLoadFailsAlsoWhileTheOldPageWaitsForAFrame)
{
    server.on("/never", { .delivery = Delivery::Never });
    server.on("/gone", { .delivery = Delivery::HungUp });
    show("<p>old");
    page->run(addFrame("/never"));
    // Makes sure that the frame is really waiting before the page is asked to leave.
    ASSERT_TRUE(eventually([&] { return !server.requests("/never").isEmpty(); }));
    EXPECT_TRUE(hears("ask /never"));
    page->load({ server.url("/gone") });
    EXPECT_TRUE(hears("ask /gone, start, fail"));
}

TEST_F(Navigation, aLinkFailsAlsoWhileItsPageWaitsForAFrame)
{
    LocalServer stranger;
    stranger.on("/never", { .delivery = Delivery::Never });
    server.on("/gone", { .delivery = Delivery::HungUp });
    const QByteArray frame = "<iframe src='" + stranger.url("/never").toUtf8() + "'></iframe>";
    // Adds the frame by a timer after the page has loaded, while the first variant has it in the
    // page from the start.
    const QByteArray later
        = "<script>onload = () => setTimeout(() => document.body.innerHTML = `" + frame + "`)</script>";
    for (const QByteArray &html : { frame, later }) {
        SCOPED_TRACE(html.toStdString());
        // One server sees both passes, so only a request beyond this count belongs to the present
        // one.
        const qsizetype before = stranger.requests().size();
        server.on("/waits", { html });
        page->load({ server.url("/waits") });
        ASSERT_TRUE(eventually([&] { return stranger.requests().size() > before; }));
        // The two variants differ in what has been heard by now, and only the link matters from
        // here on.
        delegate->events.clear();
        page->run("location.href = '/gone'");
        ASSERT_TRUE(hears("ask /gone, start"));
        EXPECT_TRUE(hears("fail"));
        EXPECT_FALSE(page->isLoading());
    }
}

TEST_F(Navigation, aLinkFailsAlsoIfItsPageAddsAFrameMeanwhile)
{
    // Keeps the server's answer back until the test lets it go, so the frame is sure to be added
    // while the link is still under way.
    QSemaphore gate;
    server.answer("/gone", [&](const auto &) {
        gate.acquire();
        return LocalServer::Reply { .delivery = Delivery::HungUp };
    });
    LocalServer stranger;
    stranger.on("/never", { .delivery = Delivery::Never });
    show("<p>old");
    page->run("location.href = '/gone'");
    EXPECT_TRUE(hears("ask /gone, start"));
    page->run(addFrame(stranger.url("/never")));
    EXPECT_TRUE(hears("ask " + stranger.url("/never")));
    gate.release();
    EXPECT_TRUE(hears("fail"));
}

TEST_F(Navigation, aSlowFrameStillComesIfALinkHasLeftItsPageWhereItIs)
{
    LocalServer stranger;
    stranger.answer("/slow", [](const auto &) {
        QThread::sleep(6); // Longer than a page that is being left has to wait for it.
        return LocalServer::Reply { "<script>parent.postMessage('here', '*')</script>" };
    });
    server.on("/leaves", redirectTo("item://id=1"));
    server.on("/gone", { .delivery = Delivery::HungUp });
    // The delegate's hook runs before its answer is read, so it can decide about the very question
    // it is hearing. Here it refuses the redirect and allows the rest.
    delegate->onEvent = [&](const QString &event) { delegate->allows = !event.contains("item:"); };
    // Both links leave the page where it is, the first because its redirect is refused, the second
    // because the server hangs up.
    for (const auto &[link, events] : { std::pair { "/leaves", "ask /leaves, start, ask item://id=1" },
             std::pair { "/gone", "ask /gone, start, fail" } }) {
        SCOPED_TRACE(link);
        // The frame's message lands in a variable, which shows that the frame has not only been
        // asked for but has also run.
        show("<script>onmessage = event => got = event.data</script>");
        page->run("location.href = '" + QString(link) + "'");
        ASSERT_TRUE(hears(events));
        page->run(addFrame(stranger.url("/slow")));
        EXPECT_TRUE(hears("ask " + stranger.url("/slow")));
        EXPECT_TRUE(comesTrue("window.got == 'here'"));
    }
}

TEST_F(Navigation, aPageThatCallsTheProgramWhileLoadingStillFinishes)
{
    delegate->onEvent = [&](const QString &event) { delegate->allows = !event.contains("item:"); };
    // The call comes while the page is being read, when it has loaded, or from a frame. Refusing
    // it must not cost the page its finish.
    for (const QByteArray html : { "<script>location.href = 'item://id=1'</script><p>rest",
             "<body onload=\"location.href = 'item://id=1'\">", "<iframe src='item://id=1'></iframe>" }) {
        server.on("/calls", { html });
        page->load({ server.url("/calls") });
        ASSERT_TRUE(eventually([&] { return delegate->events.size() >= 4; })) << html.toStdString();
        // When the question comes relative to start and finish depends on the variant, so the
        // order is left open.
        EXPECT_THAT(std::exchange(delegate->events, {}),
            testing::UnorderedElementsAre("ask /calls", "start", "ask item://id=1", "finish"));
    }
}

TEST_F(Navigation, stoppedAndReplacedLoadsEndInSilence)
{
    server.on("/never", { .delivery = Delivery::Never });
    server.on("/stalled", { .body = QByteArray(4000, 'x'), .delivery = Delivery::Stalled });
    for (const QString path : { "/never", "/stalled" }) {
        for (const bool stops : { false, true }) {
            // Each path is loaded twice, so an earlier request must not be taken for this one.
            const qsizetype before = server.requests(path.toUtf8()).size();
            page->load({ server.url(path) });
            ASSERT_TRUE(eventually([&] { return server.requests(path.toUtf8()).size() > before; }));
            EXPECT_EQ(std::exchange(delegate->events, {}), QStringList({ "ask " + path, "start" }));
            if (stops) {
                page->stop();
                EXPECT_FALSE(page->isLoading());
                // Leaves time for a late event of the stopped load, which would then stand in the
                // way of the next page's.
                runFor(0.2);
            }
            show("next");
        }
    }
    // This time nothing waits for the request, so the next page comes before the first load has
    // got anywhere.
    page->load({ server.url("/never") });
    show("at once");
}

TEST_F(Navigation, aLoadThatNoOtherFollowsFails)
{
    server.on("/never", { .delivery = Delivery::Never });
    show("first");
    // Adds a step to the history that stays inside the page; going back from the end needs no
    // load.
    page->run("location.hash = 'end'");
    ASSERT_TRUE(eventually([&] { return page->url() == server.url("/page#end"); }));
    // Either way the waiting load gets no successor that replaces it, and the program must still
    // hear of an end. Taking the network away comes last, since it would also stop the slow load
    // that each pass begins with.
    const std::pair<std::function<void()>, QString> cases[] = {
        { [&] { page->goBack(); }, "fail" }, // Inside the page.
        { [&] {
             net::overrideReach(net::Reach::None);
             page->load({ server.url("/other") });
         },
            "ask /other, start, fail" },
    };
    for (const auto &[interrupt, events] : cases) {
        page->load({ server.url("/never") });
        ASSERT_TRUE(hears("ask /never, start"));
        interrupt();
        EXPECT_TRUE(hears(events));
        EXPECT_FALSE(page->isLoading());
    }
}

TEST_F(Navigation, aLoadThatAWayInsideThePageForestallsFails)
{
    show("first");
    page->run("location.hash = 'end'");
    ASSERT_TRUE(eventually([&] { return page->url() == server.url("/page#end"); }));
    page->load({ server.url("/other") });
    // Follows the load without a pause, so the load fails before the delegate is even asked and
    // the server never hears of it.
    page->goBack();
    EXPECT_TRUE(hears("fail"));
    EXPECT_FALSE(page->isLoading());
    EXPECT_TRUE(server.requests("/other").isEmpty());
}

TEST_F(Navigation, aPageIsReplacedAtAnyMomentOfItsArrival)
{
    constexpr int Moments = 20;
    const QString address = server.url("/pay"); // Of both pages.
    show("first"); // Which takes longer than any other.
    // Measures how long one such page takes, and the loop then cuts in at even parts of that time.
    // If it took 0.1 seconds, moment 5 of 20 would come after 0.025.
    QElapsedTimer timer;
    timer.start();
    page->loadHtml("<p>waiting", address);
    ASSERT_TRUE(hears("ask /pay, start, finish"));
    const double arrivalSeconds = timer.elapsed() / 1000.0;
    // Includes both ends, from at once to the full time of arrival, and so makes 21 passes.
    for (int moment = 0; moment <= Moments; ++moment) {
        page->loadHtml("<p>waiting", address);
        runFor(arrivalSeconds * moment / Moments);
        // A different text in each pass, so the page of an earlier one can't pass for the new one.
        const QString news = QString("paid %1").arg(moment);
        page->loadHtml("<p>" + news, address);
        ASSERT_TRUE(eventually([&] { return !page->isLoading(); }));
        EXPECT_EQ(valueOf("document.body.innerText"), news.toStdString());
        EXPECT_EQ(delegate->events.last(), "finish");
        // Nothing in the loop empties the events, so this looks back over all the passes so far.
        EXPECT_FALSE(delegate->events.contains("fail"));
    }
}

TEST_F(Navigation, whatTheOldPageStillDoesIsNotTakenForTheNewOne)
{
    server.on("/next", { "next" });
    show("<p>old");
    // Not waited for, so the jump may still be reported while the new page, which has the same
    // address, is loading.
    page->run("location.hash = 'end'");
    page->loadHtml("<p>new", server.url("/page"));
    ASSERT_TRUE(hears("ask /page, start, finish"));
    EXPECT_EQ(valueOf("document.body.innerText"), "new");

    delegate->onEvent = [&](const QString &event) { delegate->allows = event != "ask item://id=1"; };
    // The first link is refused and must not take the second down with it. The order of their
    // events is open.
    page->run("location.href = 'item://id=1'; location.href = '/next'");
    ASSERT_TRUE(eventually([&] { return delegate->events.size() >= 4; }));
    EXPECT_THAT(delegate->events, testing::UnorderedElementsAre("ask /next", "start", "ask item://id=1", "finish"));
    EXPECT_EQ(valueOf("document.body.innerText"), "next");
}

TEST_F(Navigation, theOldPageDoesNotReplaceWhatTheProgramLoads)
{
    server.on("/never", { .delivery = Delivery::Never });
    server.on("/other", { "other" });
    for (const QString way : { "location.href = '/other'", "window.open('/other'); 0" }) {
        SCOPED_TRACE(way.toStdString());
        show("old");
        page->load({ server.url("/never") });
        ASSERT_TRUE(hears("ask /never, start"));
        valueOf(way);
        // The old page can still run scripts but no longer leads anywhere: its link isn't even
        // asked about, and the program's load goes on.
        EXPECT_TRUE(hears(""));
        EXPECT_TRUE(page->isLoading());
    }
}

TEST_F(Navigation, aWindowOfTheOldPageDoesNotReplaceTheTextThatTheProgramLoads)
{
    server.on("/other", { "other" });
    show("old");
    delegate->onEvent = [&](const QString &event) {
        // The old page is still there at the start event, so its window comes between the start
        // and the text.
        if (event == "start") // The text is sent right after.
            page->run("window.open('/other'); 0");
    };
    page->loadHtml("paid", server.url("/pay"));
    EXPECT_TRUE(hears("ask /pay, start, finish"));
    EXPECT_EQ(valueOf("document.body.innerText"), "paid");

    // Has to go first, because the start of the next load would open the window yet again.
    delegate->onEvent = {};
    page->run("window.open('/other'); 0");
    EXPECT_TRUE(hears("ask /other, start, finish"));
}

TEST_F(Navigation, allowedForeignLinksFailAndOnlyPhoneNumbersLeaveTheProgram)
{
    device::StandIns::install("mailto");
    show("<script>kept = 1</script>");
    for (const QString link : { "mailto:a@example.com", "tel:4001234" }) {
        page->run("location.href = '" + link + "'");
        // For the page both links end alike, in a failure, though one of them reaches the phone.
        EXPECT_TRUE(hears("ask " + link + ", start, fail"));
    }
    EXPECT_EQ(valueOf("kept"), "1");
    // One entry for two links: the mail address was not passed on.
    ASSERT_EQ(device::StandIns::record().size(), 1);
    EXPECT_TRUE(device::StandIns::record().first().contains("4001234"));
}

TEST_F(Navigation, aRedirectFromALinkIsASecondQuestion)
{
    server.on("/leaves", redirectTo("paid://order=1"));
    server.on("/moved", redirectTo("/other"));
    show("<script>kept = 1</script>");
    page->run("location.href = '/leaves'");
    // The delegate allows the second address too, but a page can't show it, so the load fails.
    EXPECT_TRUE(hears("ask /leaves, start, ask paid://order=1, fail"));

    delegate->onEvent = [&](const QString &event) { delegate->allows = event != "ask /other"; };
    page->run("location.href = '/moved'");
    // A refused redirect ends the load without a fail, unlike an allowed one that leads nowhere.
    EXPECT_TRUE(hears("ask /moved, start, ask /other"));
    EXPECT_FALSE(page->isLoading());
    EXPECT_EQ(valueOf("kept"), "1");
}

TEST_F(Navigation, onlyAFingerTapsALink)
{
    // The link is 100 pixels high, so a tap at 50 hits it and one at 250 misses.
    show("<a id=a href='item://id=1' style='display: block; height: 100px'>link</a>");
    waitUntilItTakesTouches();
    delegate->allows = false;
    ui::Customer::tap(inWindow({ 100, 50 }));
    EXPECT_TRUE(hears("tapped item://id=1"));

    // A tap beside the link, followed more than a second later by a click from a script: the click
    // must not pass for the finger's.
    ui::Customer::tap(inWindow({ 100, 250 }));
    Clock::advance(1.1);
    page->run("a.click()");
    EXPECT_TRUE(hears("ask item://id=1"));
}

TEST_F(Navigation, historyHoldsNewWindowsAndScriptedPagesAndJumpsAreNotAskedAbout)
{
    server.on("/second", { "second" });
    server.on("/third", { "third" });
    show("first");
    // The new window opens in the same page object and becomes a step in its history.
    page->run("window.open('/second'); 0");
    EXPECT_TRUE(hears("ask /second, start, finish"));
    page->run("location.href = '/third'");
    EXPECT_TRUE(hears("ask /third, start, finish"));

    // Going back, going forward and reloading are asked about like any link, but the jump at the
    // end changes the address without an event.
    page->goBack();
    EXPECT_TRUE(hears("ask /second, start, finish"));
    page->goBack();
    EXPECT_TRUE(hears("ask /page, start, finish"));
    EXPECT_FALSE(page->canGoBack());
    page->goForward();
    EXPECT_TRUE(hears("ask /second, start, finish"));
    page->reload();
    EXPECT_TRUE(hears("ask /second, start, finish"));
    page->run("location.hash = 'end'");
    EXPECT_TRUE(eventually([&] { return page->url() == server.url("/second#end"); }));
    EXPECT_TRUE(hears(""));
}

TEST_F(Navigation, reloadTriesAFailedLoadAgain)
{
    net::overrideReach(net::Reach::None);
    server.on("/page", { "there" });
    page->load({ server.url("/page") });
    EXPECT_TRUE(hears("ask /page, start, fail"));
    // Without a network, text from the program still shows. Its picture isn't fetched, as the
    // empty list of requests proves.
    page->loadHtml("<img src='" + server.url("/picture") + "'>");
    EXPECT_TRUE(hears("ask about:blank, start, finish"));
    page->load({ server.url("/page") });
    EXPECT_TRUE(hears("ask /page, start, fail"));
    EXPECT_TRUE(server.requests().isEmpty());

    net::overrideReach(net::Reach::Wifi);
    // Repeats the load that failed last, although the page in sight is the text loaded before it.
    page->reload();
    EXPECT_TRUE(hears("ask /page, start, finish"));

    server.on("/other", { "other" });
    page->load({ server.url("/other") });
    // Comes right after the load, and the two together give one question, one start and one
    // finish.
    page->reload();
    EXPECT_TRUE(hears("ask /other, start, finish"));
}

TEST_F(Navigation, pagesLearnWhetherThereIsANetwork)
{
    show("<script>news = []; ononline = onoffline = event => news.push(event.type + navigator.onLine)</script>");
    EXPECT_EQ(valueOf("navigator.onLine"), "true");
    // Four changes, but three pieces of news: going to the mobile network keeps the page online
    // and is not reported.
    for (const net::Reach reach : { net::Reach::Mobile, net::Reach::None, net::Reach::Wifi, net::Reach::None })
        net::overrideReach(reach);
    EXPECT_EQ(valueOf("news.join()"), "offlinefalse,onlinetrue,offlinefalse");

    // A page that arrives without a network must know so from its first script on, with no event
    // to tell it.
    page->loadHtml("<script>seen = navigator.onLine</script>");
    EXPECT_TRUE(hears("ask about:blank, start, finish"));
    EXPECT_EQ(valueOf("seen"), "false");
}

TEST_F(Navigation, htmlTextHasItsBaseOrIsBlank)
{
    // Percent and number signs have a meaning in addresses; the text has to come through with both
    // unchanged.
    page->loadHtml("<a id=a href='my_link://page=2'>图书 100% #1</a>");
    EXPECT_TRUE(hears("ask about:blank, start, finish"));
    EXPECT_EQ(page->url(), "about:blank");
    EXPECT_EQ(valueOf("a.textContent"), "图书 100% #1");
    page->run("a.click()");
    // Without a base there is no server to read this link against, so it is heard as written,
    // without a slash.
    EXPECT_TRUE(hears("ask my_link://page=2, start, fail"));
    page->reload();
    EXPECT_TRUE(hears("ask about:blank, start, finish"));
    EXPECT_EQ(valueOf("a.textContent"), "图书 100% #1");

    page->loadHtml("<img src=picture>", server.url("/pay/"));
    EXPECT_TRUE(hears("ask /pay/, start, finish"));
    // The relative address is read against the base, whose last slash makes "pay" a folder.
    EXPECT_EQ(server.requests("/pay/picture").size(), 1);

    // Text of this length is too much for a page and has to end in a fail, not in silence.
    page->loadHtml(QString(3'000'000, 'x'));
    EXPECT_TRUE(hears("ask about:blank, start, fail"));
}

TEST_F(Navigation, pagesCannotReadLocalFiles)
{
    const QString script = Files::temporary() + "/secret.js";
    ASSERT_TRUE(Files::write(script, "secret = 1"));
    page->loadHtml("<script src='file://" + script + "'></script>", "file://" + Files::temporary() + "/");
    // The file base is not taken over: the page is blank like one without a base, and the script
    // beside it stays unread.
    EXPECT_TRUE(hears("ask about:blank, start, finish"));
    EXPECT_EQ(valueOf("typeof secret"), "undefined");
}

TEST_F(Navigation, requestsCarryTheirHeadersAndBody)
{
    server.on("/pay", { "<form id=f method=post action=/paid target=_blank><input name=sum value=5></form>" });
    server.on("/paid", { "paid" });
    // Sets no content type; the request is still expected to arrive with the one for forms.
    page->load({ .url = server.url("/pay?a=1%262"),
        .method = "POST",
        .headers = { { "X-Client", "phone" } },
        .body = "order=7&note=%E4%B9%A6" });
    ASSERT_TRUE(hears("ask /pay?a=1%262, start, finish"));
    const LocalServer::Request request = server.requests("/pay").first();
    EXPECT_EQ(request.method, "POST");
    // The encoded %26 must stay as it is, since decoded it would split the value in two.
    EXPECT_EQ(request.target, "/pay?a=1%262");
    EXPECT_EQ(request.body, "order=7&note=%E4%B9%A6");
    EXPECT_EQ(request.header("X-Client"), "phone");
    EXPECT_EQ(request.header("Content-Type"), "application/x-www-form-urlencoded");

    // The form opens a new window, and its body must survive the way into this page.
    page->run("f.requestSubmit()");
    ASSERT_TRUE(hears("ask /paid, start, finish"));
    EXPECT_EQ(server.requests("/paid").first().body, "sum=5");
}

TEST_F(Navigation, resourcesAreCountedOnFromPageToPage)
{
    server.on("/never", { .delivery = Delivery::Never });
    show("<img src=/a><img src=/b><img src=/c>");
    // The page itself and its three pictures.
    EXPECT_EQ(delegate->progress.last(), std::pair(4, 4));

    // One picture never arrives, so the page stays unfinished, while the other one moves the count
    // on.
    server.on("/slow", { "<img src=/never><img src=/d>" });
    for (const QString address : { "/slow", "/slow?q=it's", "/b/../slow" }) { // The engine changes the last two.
        // The count goes on from the page before, so progress shows as a number above the last
        // one.
        const int before = delegate->progress.last().first;
        page->load({ server.url(address) });
        EXPECT_TRUE(eventually([&] { return delegate->progress.last().first > before; })) << address.toStdString();
        EXPECT_TRUE(page->isLoading());
        page->stop();
    }
}

TEST_F(Navigation, theDelegateMayLoadSomethingElseInsideAQuestion)
{
    server.on("/instead", { "instead" });
    show("first");
    delegate->onEvent = [&](const QString &event) {
        // Answers only the first question. The load inside asks a question of its own, which
        // passes through here again and must be left alone.
        if (event == "ask /other") {
            page->stop();
            page->load({ server.url("/instead") });
        }
    };
    page->run("location.href = '/other'");
    EXPECT_TRUE(hears("ask /other, ask /instead, start, finish"));
    // Whatever answer the outer question gets afterwards, the stopped link is not followed.
    EXPECT_TRUE(server.requests("/other").isEmpty());
}

TEST_F(Navigation, redirectsWithoutEndFailAlsoIfTheDelegateFollowsThemItself)
{
    server.on("/round", redirectTo("/round"));
    for (const bool followsItself : { false, true }) {
        delegate->onEvent = [&](const QString &event) {
            // Turns each redirect into a new load by the program. The program's own loads are left
            // out, as they would otherwise call this again without end.
            if (followsItself && event == "ask /round" && page->linkSource().way != ui::LinkSource::Way::Program)
                page->load({ server.url("/round") });
        };
        const qsizetype before = server.requests().size();
        page->load({ server.url("/round") });
        EXPECT_TRUE(eventually([&] { return delegate->events.contains("fail"); }));
        // The limit has to hold for both ways, so starting afresh at each redirect must not set
        // the count back.
        EXPECT_LT(server.requests().size() - before, 25);
        EXPECT_FALSE(page->isLoading());
        delegate->events.clear();
    }
}

TEST_F(Navigation, theDelegateMayDropThePageAtAnyMoment)
{
    server.on("/moved", redirectTo("/links"));
    server.on("/links", { "<body onload=\"setTimeout(() => location.href = 'item://id=1')\">" });
    // The events of one load in their order: a redirect, the page, then a link that the page
    // follows by itself and that fails. Each pass drops the page inside another of them.
    for (const QString moment : { "ask /moved", "start", "ask /links", "finish", "ask item://id=1", "fail" }) {
        SCOPED_TRACE(moment.toStdString());
        dropPage();
        page = make<ui::WebPage>(PageFrame);
        page->setDelegate(delegate);
        const Weak<ui::WebPage> dropped = page;
        delegate->onEvent = [&](const QString &event) {
            // Once the page is gone, later events find no page and are passed over.
            if (event != moment || !page)
                return;
            // A script is still to give its result when the page goes. The result must never
            // arrive, and the test fails if it does.
            page->run("1", Action<const QString &>::unowned([](const QString &) { ADD_FAILURE(); }));
            dropPage();
        };
        page->load({ server.url("/moved") });
        // The page is gone only when nothing holds on to it any more, which may be after the
        // callback has returned.
        EXPECT_TRUE(eventually([&] { return !dropped; }));
    }
}
