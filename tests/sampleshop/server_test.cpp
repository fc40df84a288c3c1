/*
 * Sets faults on a running shop and checks over real sockets how its replies are altered, cut,
 * delayed or held, then how the shop stops, restarts and picks a port. Where a reply is meant to
 * be stuck, the request runs in a second thread, because fetch() blocks. The test then waits for a
 * hit or a semaphore before it goes on, so that the request is known to have reached the fault.
 */
#include "sampleshop/shop_fixture.h"
#include "support/waiting.h"

#include <QSemaphore>
#include <QTcpSocket>
#include <future>

namespace sampleshop {

TEST_F(Shop, faultsTakeTheirTurns)
{
    // Faults on one action queue up in the order they are set: two replies of 94, one 503, one
    // edited reply, and then the ordinary one again.
    shop.on("get_config").error(94).times(2);
    shop.on("get_config").status(503);
    shop.on("get_config").set("/umtrace", "null").remove("/login_status");
    shop.on("get_time").where("address_check", "1").error(7).always();
    shop.on("not_there").body("[1]");

    // The plain get_time lacks address_check=1, so its fault does not apply, and it uses up no
    // turn of get_config.
    expectCodes({ { "get_config", "", 94 }, { "get_time", "" }, { "get_config", "", 94 } });
    EXPECT_EQ(fetch(signedAddress("get_config")).status, 503);
    const Json edited = get("get_config");
    EXPECT_TRUE(edited.at("umtrace").is_null());
    EXPECT_FALSE(edited.contains("login_status"));
    EXPECT_TRUE(get("get_config").contains("login_status"));
    EXPECT_EQ(get("not_there").dump(), "[1]");

    expectCodes({ { "get_time", "address_check=1", 7 }, { "get_time", "address_check=1", 7 } });
    shop.clearFaults();
    expectCodes({ { "get_time", "address_check=1" } });
}

TEST_F(Shop, aReplyBreaksOffWhereItIsTold)
{
    shop.on("app_arouse").drop();
    shop.on("app_arouse").cut(5);
    // drop() sends no body and cut(5) sends the first five bytes, yet the header still announces
    // the full length. The five bytes are readable although the request accepts gzip.
    for (const char *body : { "", "{\"err" }) {
        const WireReply reply = fetch(signedAddress("app_arouse", "arouse_union_id=1"), "Accept-Encoding: gzip\r\n");
        EXPECT_EQ(reply.body, body);
        EXPECT_GT(reply.header("Content-Length").toInt(), 5);
    }
    EXPECT_EQ(shop.logs().channels.size(), 1);
    EXPECT_EQ(fetch(signedAddress("get_config"), "Accept-Encoding: gzip\r\n").header("Content-Encoding"), "gzip");
}

TEST_F(Shop, actsBeforeItHangsUp)
{
    shop.on("app_arouse").hangUp();
    // Status 0 means that no reply came; the log entry below shows that the action ran all the
    // same.
    EXPECT_EQ(fetch(signedAddress("app_arouse", "arouse_union_id=1")).status, 0);
    EXPECT_EQ(shop.logs().channels.size(), 1);
}

TEST_F(Shop, countsAHitOnceTheActionIsCarriedOut)
{
    // Both semaphores start at zero. The edit signals that it has begun and then blocks, so hits()
    // is read while the action is still under way.
    QSemaphore isCarriedOut, mayGoOn;
    const Fault slow = shop.on("get_config").edit([&](Json &) {
        isCarriedOut.release();
        mayGoOn.acquire();
    });
    const auto reply = std::async(std::launch::async, [&] { return get("get_config"); });
    isCarriedOut.acquire();
    // Must not become an ASSERT: leaving here would skip mayGoOn.release(), and the destructor of
    // the future would wait forever for the blocked request.
    EXPECT_EQ(slow.hits(), 0);
    mayGoOn.release();
    EXPECT_TRUE(eventually([&] { return slow.hits() == 1; }));
}

TEST_F(Shop, aHeldReplyWaitsForItsReleaseAndHoldsUpNoOther)
{
    Fault held = shop.on("get_config").hold();
    auto late = std::async(std::launch::async, [&] { return get("get_config"); });
    // The request has to be held before lin logs in. Its reply then still says login_status 0 when
    // it is released, which shows that it was made before the hold.
    ASSERT_TRUE(eventually([&] { return held.hits() == 1; }));

    logIn("lin");
    EXPECT_EQ(get("get_config")["login_status"], 1);
    EXPECT_EQ(late.wait_for(std::chrono::seconds(0)), std::future_status::timeout);
    held.release();
    EXPECT_EQ(late.get()["login_status"], 0);
}

TEST_F(Shop, stopsAtOnceAndComesBackOnItsPort)
{
    logIn("lin");
    // Sends nothing and stays open, so stop() also has to cope with a connection that has no
    // request.
    QTcpSocket idle;
    idle.connectToHost("127.0.0.1", shop.port());
    ASSERT_TRUE(idle.waitForConnected());
    const Fault slow = shop.on("/settings").delay(1'000'000);
    auto late = std::async(std::launch::async, [&] { return fetch("/settings"); });
    ASSERT_TRUE(eventually([&] { return slow.hits() == 1; }));

    const int port = shop.port();
    shop.stop();
    EXPECT_EQ(late.get().status, 0);
    EXPECT_EQ(fetch("/settings").status, 0);

    ASSERT_TRUE(shop.start());
    EXPECT_EQ(shop.port(), port);
    // The login made before the stop is still known after the restart.
    EXPECT_EQ(get("get_config")["login_status"], 1);
}

TEST_F(Shop, takesAnotherPortIfItsOwnIsTaken)
{
    // Asks for a port that is already in use. The settings have to name the port it really got,
    // and those of the first shop must stay as they were.
    SampleShop second({ .port = shop.port() });
    ASSERT_TRUE(second.start());
    EXPECT_NE(second.port(), shop.port());
    EXPECT_EQ(parseJson(second.settings())["server"]["API_PREFIX"].get<QString>(), second.address("/index.php"));
    EXPECT_EQ(fetch("/settings").body, shop.settings());
}

}
