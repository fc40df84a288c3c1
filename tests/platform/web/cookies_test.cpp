/*
 * Checks that web pages and the program's own requests share one set of cookies, in both
 * directions. A cookie set by a reply must go out with a page loaded in that reply's callback, and
 * one set by a page must reach the jar and later requests. The local server's record of requests
 * shows what was really sent, and the jar is compared as sorted text.
 */
#include "web_fixture.h"

#include "net/cookies.h"

namespace {

class WebCookies : public WebTest {
protected:
    // Loads a page in the very callback of the reply that sets the cookie.
    void loadAfterReplyWith(const QByteArray &cookie)
    {
        server.on("/login", { .headers = { { "Set-Cookie", cookie } } });
        const net::Pending login
            = net::send({ server.url("/login") }, { delegate.get(), [this] { page->load({ server.url("/page") }); } });
        ASSERT_TRUE(hears("ask /page, start, finish"));
    }

    // What the server received, and so also cookies that scripts can't see.
    std::string cookiesOfLastPage() { return server.requests("/page").last().header("Cookie").toStdString(); }

    static std::string jar()
    {
        QByteArrayList cookies;
        for (const QNetworkCookie &cookie : net::Cookies::all())
            cookies.append(cookie.toRawForm(QNetworkCookie::NameAndValueOnly));
        // The jar promises no order, so the names are sorted to make the text comparable.
        std::ranges::sort(cookies);
        return cookies.join("; ").toStdString();
    }
};

}

TEST_F(WebCookies, aPageHasAtOnceWhatAReplyHasSetAndNothingAfterClearing)
{
    // Without this a repeated load could come from the cache, and the last request would be an
    // older one.
    server.on("/page", { .body = "page", .headers = { { "Cache-Control", "no-store" } } });
    // Returns to the first value, so that a page which held on to either older cookie would show
    // it.
    for (const QByteArray session : { "session=1", "session=2", "session=1" }) {
        loadAfterReplyWith(session + "; HttpOnly; Max-Age=3600");
        EXPECT_EQ(cookiesOfLastPage(), session.toStdString());
        // HttpOnly hides the cookie from scripts, although the request carried it.
        EXPECT_EQ(valueOf("document.cookie"), "");
    }
    runFor(0.2);
    EXPECT_EQ(jar(), "session=1");

    net::Cookies::clear();
    open("/page");
    EXPECT_EQ(cookiesOfLastPage(), "");
    EXPECT_EQ(jar(), "");
}

TEST_F(WebCookies, whatAPageSetsReplacesAndRemovesReachesTheJar)
{
    server.on("/login", { .body = "page", .headers = { { "Set-Cookie", "session=web" } } });
    open("/login");
    page->run("document.cookie = 'city=1'; document.cookie = 'city=2'");
    // A cookie from a script reaches the jar with a delay, hence the wait.
    EXPECT_TRUE(eventually([] { return jar() == "city=2; session=web"; })) << jar();
    runFor(0.2);

    const net::Pending request = net::send({ server.url("/api") }, {});
    ASSERT_TRUE(eventually([&] { return !server.requests("/api").isEmpty(); }));
    EXPECT_THAT(server.requests("/api").first().header("Cookie").toStdString(),
        testing::AllOf(testing::HasSubstr("city=2"), testing::HasSubstr("session=web")));

    // An age of zero removes the cookie instead of leaving an empty one.
    page->run("document.cookie = 'city=; Max-Age=0'");
    EXPECT_TRUE(eventually([] { return jar() == "session=web"; })) << jar();
}

TEST_F(WebCookies, aCookieKeepsItsReach)
{
    // Without the leading dot a cookie belongs to that host alone; with it, to the hosts below as
    // well. So the second page sees only "wide".
    for (const auto &[name, domain] : { std::pair("host", "shop.example"), { "wide", ".shop.example" } }) {
        QNetworkCookie cookie(name, "1");
        cookie.setDomain(domain);
        cookie.setPath("/");
        net::Cookies::set(cookie);
    }
    for (const auto &[base, cookies] :
        { std::pair("http://shop.example/", "host=1; wide=1"), { "http://m.shop.example/", "wide=1" } }) {
        // The base gives the text its origin, so these cookies can be read without a server at
        // that address.
        page->loadHtml("page", base);
        ASSERT_TRUE(hears(QString("ask %1, start, finish").arg(base)));
        EXPECT_EQ(valueOf("document.cookie.split('; ').sort().join('; ')"), cookies);
    }
    EXPECT_EQ(jar(), "host=1; wide=1");
}
