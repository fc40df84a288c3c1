/*
 * Takes a page's process away or keeps it busy without end, and checks that the app is told and
 * that the next page still comes. The delegate hears lost when the process has ended, silent when
 * the page no longer responds, and answers when it does again. While a page is stuck it cannot be
 * asked anything, so tests use tells(), which looks at the delegate alone, and go back to hears()
 * once a page can respond. Requests seen by the server show when a script or load has got far
 * enough for the next step.
 */
#include "support/web_processes.h"
#include "web_fixture.h"

#include <QSemaphore>
#include <QThread>

class Trouble : public WebTest {
protected:
    // Without asking the page, which couldn't answer.
    testing::AssertionResult tells(const QString &events)
    {
        // Waits for enough text, not for the right text, so wrong events fail quickly and are
        // printed. The result of the wait is dropped because the comparison below decides.
        std::ignore = inDueTime([&] { return delegate->events.join(", ").size() >= events.size(); });
        const QString heard = std::exchange(delegate->events, {}).join(", ");
        return heard == events ? testing::AssertionSuccess()
                               : testing::AssertionFailure() << "heard: " << heard.toStdString();
    }
};

TEST_F(Trouble, aProcessThatEndsIsToldOnceAndTheNextLoadHasAnother)
{
    // With the clock at rest, or the page may fall silent before a busy engine misses its process.
    const auto endProcess = [this] {
        endPageProcesses();
        ASSERT_TRUE(eventually([this] { return delegate->events.contains("lost"); }));
    };
    // This server never answers, so the process can be ended in the middle of a load.
    server.on("/never", { .delivery = LocalServer::Delivery::Never });
    show("first");
    endProcess();
    EXPECT_TRUE(tells("lost"));
    show("second");
    page->load({ server.url("/never") });
    ASSERT_TRUE(eventually([&] { return !server.requests("/never").isEmpty(); }));
    endProcess();
    // A load cut short this way ends with lost alone, with neither fail nor finish after it, and
    // no longer counts as loading.
    EXPECT_TRUE(tells("ask /never, start, lost"));
    EXPECT_FALSE(page->isLoading());
    show("third");
}

TEST_F(Trouble, aTextReplacesOneWhoseProcessHasEnded)
{
    show("first");
    for (int time = 0; time < 5; ++time) { // It varies whether its beginning or its end is told first.
        page->loadHtml("one");
        // The text is not waited for, so the process may end at any point of its loading.
        endPageProcesses();
        ASSERT_TRUE(eventually([this] { return delegate->events.contains("lost"); }));
        page->loadHtml("another");
        ASSERT_TRUE(eventually([this] { return !page->isLoading(); }));
        // Only the last event is certain, as those before it vary in order.
        EXPECT_EQ(std::exchange(delegate->events, {}).last(), "finish");
    }
}

TEST_F(Trouble, aPageWithoutAProcessIsNotTakenForSilentAndMakesWayForTheNext)
{
    const auto fallsSilent = [this] {
        const Impatience longerThanWithAnEndlessScript(6);
        return inDueTime([this] { return delegate->events.contains("silent"); });
    };
    show("first");
    endPageProcesses();
    ASSERT_TRUE(eventually([this] { return delegate->events.contains("lost"); }));
    // No process is there to run this script. The missing answer must not be told as silence on
    // top of the loss.
    page->run("0");
    EXPECT_FALSE(fallsSilent());
    page->load({ server.url("/page") });
    EXPECT_TRUE(hears("lost, ask /page, start, finish"));
}

TEST_F(Trouble, aScriptThatDoesNotEndIsToldAndMakesWayForTheNextPage)
{
    show("first");
    page->run("for (;;);");
    EXPECT_TRUE(tells("silent"));
    page->load({ server.url("/page") });
    // The old page can never answer, so answers comes from making way for the new one, after the
    // ask and before the start.
    EXPECT_TRUE(hears("ask /page, answers, start, finish"));

    server.on("/endless", { "<script>for (;;);</script>" });
    page->load({ server.url("/endless") });
    EXPECT_TRUE(tells("ask /endless, start, silent"));
    page->reload();
    // With reload() the page answers before the ask. The same script then runs again, and silence
    // is told a second time.
    EXPECT_TRUE(tells("answers, ask /endless, start, silent"));
    page->load({ server.url("/page") });
    EXPECT_TRUE(hears("ask /page, answers, start, finish"));
}

TEST_F(Trouble, aScriptWithoutEndThatBeginsByItselfIsToldOnceItIsInTheWay)
{
    server.on("/first", { "first" });
    // The loop starts a second after loading, so the page finishes normally first. The synchronous
    // request just before it tells the server that the loop is about to begin.
    server.on("/endless", { R"(<script>
        setTimeout(() => {
            const request = new XMLHttpRequest;
            request.open('GET', '/running', false);
            try { request.send(); } catch {}
            for (;;);
        }, 1000);
    </script>)" });
    for (const bool goesBack : { false, true }) {
        delegate->events.clear();
        page->load({ server.url("/first") });
        ASSERT_TRUE(eventually([this] { return !page->isLoading(); }));
        const qsizetype before = server.requests("/running").size();
        page->load({ server.url("/endless") });
        ASSERT_TRUE(inDueTime([&] { return server.requests("/running").size() > before; }));
        // Until now nothing was wanted of the page. Its silence must be noticed once a load or a
        // step back needs it out of the way.
        goesBack ? page->goBack() : page->load({ server.url("/first") });
        EXPECT_TRUE(inDueTime([this] { return delegate->events.contains("silent"); }));
    }
}

TEST_F(Trouble, aScriptWithoutEndIsToldAlsoIfItComesLaterThanItsPage)
{
    server.answer("/script", [](const auto &) {
        QThread::sleep(1); // Until then the page answers.
        return LocalServer::Reply { .body = "for (;;);", .type = "text/javascript" };
    });
    // The parser has to wait for the script, so the load starts but cannot finish, and silence
    // follows without a finish.
    server.on("/page", { "<p>so far</p><script src=/script></script>" });
    page->load({ server.url("/page") });
    EXPECT_TRUE(tells("ask /page, start, silent"));
}

TEST_F(Trouble, aPageThatWaitsForAScriptWithoutEndStillComes)
{
    server.on("/endless", { R"(<script>
        const request = new XMLHttpRequest;
        request.open('GET', '/running', false);
        try { request.send(); } catch {}
        for (;;);
    </script>)" });
    show("first");
    page->load({ server.url("/endless") });
    ASSERT_TRUE(eventually([&] { return !server.requests("/running").isEmpty(); }));
    // The next load comes as soon as the loop begins. It takes over before silence is told, so
    // answers appears with no silent before it.
    page->load({ server.url("/page") });
    EXPECT_TRUE(tells("ask /endless, start, ask /page, answers, start, finish"));
}

TEST_F(Trouble, aScriptThatDoesNotEndMakesWayAlsoWhileALoadWaitsForItsServer)
{
    server.on("/never", { .delivery = LocalServer::Delivery::Never });
    show("first");
    page->load({ server.url("/never") });
    ASSERT_TRUE(eventually([&] { return !server.requests("/never").isEmpty(); }));
    // The first page stays in place while the server is silent, so it can still run a script and
    // block.
    page->run("for (;;);");
    EXPECT_TRUE(tells("ask /never, start, silent"));
    page->load({ server.url("/page") });
    EXPECT_TRUE(hears("ask /page, answers, start, finish"));
}

TEST_F(Trouble, aSlowScriptIsForgiven)
{
    QSemaphore gate;
    server.answer("/gate", [&](const auto &) {
        // The semaphore starts empty, so the synchronous request holds the page until the test
        // releases it.
        gate.acquire();
        return LocalServer::Reply();
    });
    show("first");
    page->run("const request = new XMLHttpRequest; request.open('GET', '/gate', false); request.send()");
    EXPECT_TRUE(tells("silent"));
    gate.release();
    // The script ends by itself, and the page is told to be answering without a new load.
    EXPECT_TRUE(hears("answers"));
}
