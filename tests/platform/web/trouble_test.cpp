#include "support/web_processes.h"
#include "web_fixture.h"

class Trouble : public WebTest {
protected:
    // Without asking the page, which couldn't answer.
    testing::AssertionResult tells(const QString &events)
    {
        std::ignore = eventually([&] {
            Clock::advance(0.1);
            return delegate->events.join(", ").size() >= events.size();
        });
        const QString heard = std::exchange(delegate->events, {}).join(", ");
        return heard == events ? testing::AssertionSuccess()
                               : testing::AssertionFailure() << "heard: " << heard.toStdString();
    }
};

TEST_F(Trouble, aProcessThatEndsIsToldOnceAndTheNextLoadHasAnother)
{
    server.on("/never", { .delivery = LocalServer::Delivery::Never });
    show("first");
    endPageProcesses();
    EXPECT_TRUE(tells("lost"));
    show("second");
    page->load({ server.url("/never") });
    ASSERT_TRUE(eventually([&] { return !server.requests("/never").isEmpty(); }));
    endPageProcesses();
    EXPECT_TRUE(tells("ask /never, start, lost"));
    EXPECT_FALSE(page->isLoading());
    show("third");
}

TEST_F(Trouble, aScriptThatDoesNotEndIsToldAndMakesWayForTheNextPage)
{
    show("first");
    page->run("for (;;);");
    EXPECT_TRUE(tells("silent"));
    page->load({ server.url("/page") });
    EXPECT_TRUE(tells("ask /page, answers, start, finish"));
    EXPECT_EQ(valueOf("1"), "1");

    server.on("/endless", { "<script>for (;;);</script>" });
    page->load({ server.url("/endless") });
    EXPECT_TRUE(tells("ask /endless, start, silent"));
    page->reload();
    EXPECT_TRUE(tells("answers, ask /endless, start, silent"));
    page->load({ server.url("/page") });
    EXPECT_TRUE(tells("ask /page, answers, start, finish"));
}

TEST_F(Trouble, aSlowScriptIsForgiven)
{
    show("first");
    page->run("for (const end = Date.now() + 2000; Date.now() < end;);");
    EXPECT_TRUE(tells("silent, answers"));
    EXPECT_EQ(valueOf("1"), "1");
}
