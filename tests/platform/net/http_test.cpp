/*
 * Sends requests to a server inside the test and checks what comes back, what arrived there and
 * what was written to disk. send hands a request to net::send with an action that collects
 * replies, and load waits until the Pending turns false and takes the reply out. Dropping a
 * Pending ends its transfer, so tests hold on to those they need. The cases circle around one
 * question, whether a request may have reached the server, because that decides if it may be
 * repeated. LocalServer sets the manner of each answer, from whole to cut off, stalled or never.
 */
#include "net/http.h"

#include "base/files.h"
#include "base/notices.h"
#include "base/program.h"
#include "base/text.h"
#include "net/cookies.h"
#include "net/reach.h"
#include "support/local_server.h"
#include "support/waiting.h"

#include <QFile>
#include <QTcpServer>
#include <QTcpSocket>
#include <gmock/gmock.h>

#include <future>

namespace {

using net::Failure;
using enum LocalServer::Delivery;

// "hello hello hello", packed.
const QByteArray packed = QByteArray::fromHex("1f8b0800000000000003cb48cdc9c957c84090008088f9e511000000");

struct Http : testing::Test {
    net::Pending send(const net::Request &request)
    {
        // The action belongs to owner, which lives as long as the fixture, as does the list that
        // it fills.
        return net::send(request, { owner.get(), [this](const net::Response &reply) { replies.append(reply); } });
    }

    net::Response load(const net::Request &request)
    {
        const net::Pending pending = send(request);
        EXPECT_TRUE(pending) << "The reply must come later";
        EXPECT_TRUE(eventually([&] { return !pending; }));
        // Taking the reply out leaves the list empty for the next load, and tests that look at
        // replies rely on that. After a wait in vain the result is a default Response.
        return replies.isEmpty() ? net::Response() : replies.takeLast();
    }

    // Serves "0123456789" from wherever the request says.
    void serveRanges()
    {
        server.answer("/rest", [](const LocalServer::Request &request) -> LocalServer::Reply {
            // Strips "bytes=" and the final dash: "bytes=4-" gives 4, the body "456789" and the
            // range "bytes 4-9/10".
            const QByteArray start = request.header("Range").mid(6).chopped(1);
            return { QByteArray("0123456789").mid(start.toInt()), "image/png", 206,
                { { "Content-Range", "bytes " + start + "-9/10" } } };
        });
    }

    LocalServer server;
    Ref<Object> owner = make<Object>();
    QList<net::Response> replies;
    const QString file = Files::caches() + "/pictures/one";
};

TEST_F(Http, tellsBodyOrFailure)
{
    const QList<LocalServer::Header> gzip = { { "Content-Encoding", "gzip" } };
    const struct {
        LocalServer::Reply reply;
        Failure failure;
        int status;
        QByteArray body;
    } cases[] = {
        { { "plain" }, Failure::None, 200, "plain" },
        { { "" }, Failure::None, 200, "" },
        { { .body = "bad", .status = 400 }, Failure::None, 400, "bad" },
        { { .body = "who", .status = 401 }, Failure::None, 401, "who" },
        { { .body = "gone", .status = 404 }, Failure::None, 404, "gone" },
        { { .body = "busy", .status = 503 }, Failure::None, 503, "busy" },
        { { .body = packed, .headers = gzip }, Failure::None, 200, "hello hello hello" },
        { { .body = packed.chopped(4), .headers = gzip }, Failure::CutOff, 200, "hello hello hello" },
        { { .body = "not packed", .headers = gzip }, Failure::CutOff, 200, "" },
        { { .body = "half of it", .delivery = CutOff }, Failure::CutOff, 200, "half " },
        { { .body = "moved", .status = 302, .headers = { { "Location", "/new" } } }, Failure::None, 200, "new" },
        { { .status = 302, .headers = { { "Location", "/" } } }, Failure::Unreachable, 302, "" },
        { { .status = 302, .headers = { { "Location", "file:///etc/passwd" } } }, Failure::Unreachable, 302, "" },
    };
    server.on("/new", { "new" });
    for (int index = 0; const auto &[reply, failure, status, body] : cases) {
        SCOPED_TRACE(index++);
        server.on("/", reply);
        const net::Response response = load({ server.url() });
        EXPECT_EQ(response.failure, failure);
        EXPECT_EQ(response.status, status);
        EXPECT_EQ(response.body.toStdString(), body.toStdString());
        // The reply names the address that was asked for, even after a redirect to /new.
        EXPECT_EQ(response.url, server.url());
    }
}

TEST_F(Http, aFailureTellsWhatNeverLeftTheDevice)
{
    QTcpServer deaf; // Its one place is taken, so the next connection gets no answer.
    deaf.setListenBacklogSize(0);
    ASSERT_TRUE(deaf.listen(QHostAddress::LocalHost));
    deaf.pauseAccepting();
    QTcpSocket first;
    first.connectToHost(deaf.serverAddress(), deaf.serverPort());
    ASSERT_TRUE(first.waitForConnected());

    server.on("/silent", { .delivery = Never });
    server.on("/rude", { .delivery = HungUp });
    const struct {
        QString url;
        Failure failure;
        bool isUnsent;
    } cases[] = {
        { "http://127.0.0.1:" + QString::number(deaf.serverPort()), Failure::NotConnected, true },
        { "http://127.0.0.1:1/", Failure::NotConnected, true },
        { "http://nowhere.invalid/", Failure::NotConnected, true },
        { server.url("/silent").replace("http:", "https:"), Failure::NotConnected, true },
        { server.url("/silent"), Failure::TimedOut, false },
        { server.url("/rude"), Failure::Unreachable, false },
    };
    for (const auto &[url, failure, isUnsent] : cases) {
        // With and without a body, since a request that carries data must be judged in the same
        // way.
        for (const QByteArray &body : { QByteArray(), QByteArray("sum=1") }) {
            SCOPED_TRACE((url + ' ' + body).toStdString());
            const net::Response response = load({ .url = url, .method = "POST", .body = body, .timeout = 0.2 });
            EXPECT_EQ(response.failure, failure);
            EXPECT_EQ(net::isUnsent(response.failure), isUnsent);
        }
    }
}

TEST_F(Http, anEndlessBodyFillsNeitherMemoryNorDisk)
{
    const QByteArray large(9 << 20, 'x');
    // qCompress puts a length of 4 bytes and a header of 2 in front; without these 6 the data fits
    // behind a gzip header.
    const QByteArray bomb = QByteArray::fromHex("1f8b0800000000000003") + qCompress(large).mid(6);
    server.on("/long", { large });
    server.on("/packed", { .body = bomb, .headers = { { "Content-Encoding", "gzip" } } });
    // The packed file is tiny, so it is the unpacked size that has to meet the limit.
    ASSERT_LT(bomb.size(), 100'000);
    for (const char *path : { "/long", "/packed" }) {
        const net::Response response = load({ server.url(path) });
        EXPECT_EQ(response.failure, Failure::TooLarge) << path;
        EXPECT_TRUE(response.body.isEmpty());
    }
    // The memory limit doesn't apply to a file, so the 9 MiB are saved. With a limit of its own
    // the second download fails and takes the file with it, including what the first had saved.
    EXPECT_EQ(load({ .url = server.url("/long"), .saveTo = file }).failure, Failure::None);
    EXPECT_EQ(load({ .url = server.url("/long"), .saveTo = file, .largestFile = 1000 }).failure, Failure::TooLarge);
    EXPECT_FALSE(QFile::exists(file));
}

TEST_F(Http, sendsAnEscapedAddressAsWritten)
{
    // The existing %2D must neither become a dash nor be escaped again as %252D. What follows the
    // first # stays in the reply's url but is not sent to the server.
    const QString target = escapeAddress("/书 a?q=%2D,[1]&r=a+b;c/d");
    const QString address = server.url(target + "#top#2");
    EXPECT_EQ(load({ address }).url, address);
    ASSERT_EQ(server.requests().size(), 1);
    EXPECT_EQ(server.requests()[0].target.toStdString(), target.toStdString());
}

TEST_F(Http, refusesBadAddresses)
{
    // Nothing is repaired here: spaces, Chinese characters and a broken percent code must be
    // escaped by the caller beforehand. The refusal still comes as a later reply, since load
    // insists on that.
    for (const QString &address : QStringList { server.url("/a b"), server.url("/书"), server.url("/%zz"), "", "/path",
             "file:///etc/passwd", "http:///x" })
        EXPECT_EQ(load({ address }).failure, Failure::BadAddress) << address.toStdString();
    EXPECT_TRUE(server.requests().isEmpty());
}

TEST_F(Http, sendsHeadersAndBodies)
{
    load({ server.url(), "POST", { { "X-Note", "a\r\nX-Evil: 1" } }, "a=1" });
    load({ .url = server.url(),
        .method = "POST",
        .form = { { "a", "1" }, { "file", "PNG", "书\".png", "image/png" } } });

    const auto requests = server.requests();
    ASSERT_EQ(requests.size(), 2);
    EXPECT_EQ(requests[0].method + ' ' + requests[0].body, "POST a=1");
    // Carriage return and line feed each become a space, so the value can't start a header of its
    // own.
    EXPECT_EQ(requests[0].header("X-Note"), "a  X-Evil: 1");
    // The boundary is not known beforehand, so it is read from the header and replaced by B for
    // the comparison.
    const QByteArray boundary = requests[1].header("Content-Type").split('=').last();
    EXPECT_EQ(QByteArray(requests[1].body).replace(boundary, "B").toStdString(),
        "--B\r\nContent-Disposition: form-data; name=\"a\"\r\n\r\n1\r\n"
        "--B\r\nContent-Disposition: form-data; name=\"file\"; filename=\"书%22.png\"\r\n"
        "Content-Type: image/png\r\n\r\nPNG\r\n--B--\r\n");
}

TEST_F(Http, whatIsNoReadGoesOutOnceToEachAddress)
{
    server.on("/pay", { .delivery = HungUp });
    server.on("/paid", { "thanks" });
    // None of these is marked as a read, not even the GETs, so a hung-up connection brings exactly
    // one arrival and no second try. A POST keeps its method and body through 301, 307 and 308,
    // but a 302 is not followed and never arrives at the new address.
    const struct {
        int redirect;
        QByteArray path;
        QByteArray body;
        Failure failure;
        QByteArray method = "POST";
        int arrivals = 1;
    } cases[] = {
        { 0, "/pay", "", Failure::Unreachable, "GET" },
        { 302, "/pay", "", Failure::Unreachable, "GET" },
        { 301, "/paid", "", Failure::None, "GET" },
        { 0, "/pay", "sum=1", Failure::Unreachable },
        { 0, "/pay", "", Failure::Unreachable },
        { 0, "/paid", QByteArray(100'000, 'x') + 'y', Failure::None },
        { 301, "/paid", "sum=2", Failure::None },
        { 302, "/paid", "sum=2", Failure::Unreachable, "POST", 0 },
        { 307, "/paid", "sum=2", Failure::None },
        { 308, "/pay", "sum=3", Failure::Unreachable },
    };
    for (int index = 0; const auto &[redirect, path, body, failure, method, arrivals] : cases) {
        SCOPED_TRACE(index++);
        server.on("/old", { .status = redirect, .headers = { { "Location", path } } });
        // Several cases share a path, so the count is compared with the one before this case.
        const qsizetype before = server.requests(path).size();
        EXPECT_EQ(
            load({ .url = server.url(redirect ? "/old" : path), .method = method, .body = body }).failure, failure);
        ASSERT_EQ(server.requests(path).size(), before + arrivals);
        // Nothing arrived, so the last request on this path would be one from an earlier case.
        if (arrivals == 0)
            continue;
        EXPECT_TRUE(server.requests(path).last().body == body);
        EXPECT_EQ(server.requests(path).last().method, method);
    }

    // A 303 asks for the result to be fetched separately, so the POST goes on as a GET.
    server.on("/old", { .status = 303, .headers = { { "Location", "/paid" } } });
    EXPECT_EQ(load({ .url = server.url("/old"), .method = "POST", .body = "sum=4" }).body, "thanks");
    EXPECT_EQ(server.requests("/paid").last().method, "GET");

    server.on("/circle", { .status = 302, .headers = { { "Location", "/circle" } } });
    EXPECT_EQ(load({ server.url("/circle") }).failure, Failure::Unreachable);
}

TEST_F(Http, aRedirectTakesNoSecretToAnotherHost)
{
    // One server under two names: for cookies and redirects localhost is another host than
    // 127.0.0.1.
    const QByteArray elsewhere = server.url("/other").replace("127.0.0.1", "localhost").toUtf8();
    server.on("/login", { .headers = { { "Set-Cookie", "session=secret" } } });
    server.on("/other", { "other" });
    load({ server.url("/login") });
    const struct {
        int redirect;
        bool isRead;
        QByteArray body;
        bool isFollowed;
    } cases[] = {
        { 302, true, "", true },
        { 307, false, "", true },
        { 303, false, "password=secret", true },
        { 301, false, "password=secret", false },
        { 307, false, "password=secret", false },
        { 308, false, "password=secret", false },
    };
    for (int index = 0; const auto &[redirect, isRead, body, isFollowed] : cases) {
        SCOPED_TRACE(index++);
        server.on("/old", { .status = redirect, .headers = { { "Location", elsewhere } } });
        const QByteArray method = body.isEmpty() ? "GET" : "POST";
        const net::Response response
            = load({ .url = server.url("/old?token=secret"), .method = method, .body = body, .isRead = isRead });
        // Shows that the cookie was there to be sent, without which the search below would prove
        // nothing.
        EXPECT_EQ(server.requests("/old").last().header("Cookie"), "session=secret");
        EXPECT_EQ(response.failure, isFollowed ? Failure::None : Failure::Unreachable);
    }
    for (const LocalServer::Request &request : server.requests("/other")) {
        // Target, body and headers are searched together, because the token from the old address
        // could also travel in a header that names the previous page.
        QByteArray all = request.target + request.body;
        for (const LocalServer::Header &header : request.headers)
            all += header.name + ": " + header.value + '\n';
        EXPECT_FALSE(all.contains("secret")) << all.toStdString();
    }
}

TEST_F(Http, aReadIsRepeatedAndAChangeLeavesIdleConnectionsAlone)
{
    server.on("/lost", { .delivery = HungUp });
    // isRead says that repeating does no harm, so the request is tried again after the server
    // hangs up.
    load({ .url = server.url("/lost"), .isRead = true });
    EXPECT_GT(server.requests("/lost").size(), 1);

    server.on("/never", { .delivery = Never });
    // The long keep-alive leaves the connection open and idle, ready for the next request to take.
    server.on("/read", { .headers = { { "Keep-Alive", "timeout=100" } } });
    load({ .url = server.url("/read"), .isRead = true });
    ASSERT_TRUE(eventually([&] { return server.openConnections() == 1; }));
    const net::Pending change = send({ .url = server.url("/never"), .timeout = 1000 });
    ASSERT_TRUE(eventually([&] { return server.requests("/never").size() == 1; }));
    // The change must open a second connection. A server may close an idle one just as a request
    // goes out, and then nobody knows whether the change was made, so it couldn't be repeated.
    EXPECT_EQ(server.openConnections(), 2);
}

TEST_F(Http, aReadOutlivesConnectionsThatBreakAsItBegins)
{
    constexpr int Rounds = 200, Connections = 3; // It takes many to meet the moment.
    server.on("/broken", { .body = "half of it", .delivery = CutOff });
    server.on("/whole", { "here" });
    // Keeps each Pending until the end of the test, because dropping one would cancel its
    // transfer.
    std::vector<net::Pending> reads;
    // Runs as the reply to a broken transfer, so the new read starts at the moment when that
    // connection is being taken down. The broken replies themselves are not collected.
    const auto readNext
        = [&](const net::Response &) { reads.push_back(send({ .url = server.url("/whole"), .isRead = true })); };
    for (int round = 0; round < Rounds; ++round) {
        for (int index = 0; index < Connections; ++index)
            reads.push_back(net::send({ .url = server.url("/broken"), .isRead = true }, { owner.get(), readNext }));
        // Each broken read leads to one whole one, so after the first round 3 replies are due,
        // after the second 6.
        ASSERT_TRUE(eventually([&] { return replies.size() == (round + 1) * Connections; }));
    }
    EXPECT_EQ(std::ranges::count(replies, "here", &net::Response::body), replies.size());
}

TEST_F(Http, aRedirectedReadOutlivesConnectionsThatBreakMeanwhile)
{
    constexpr int Rounds = 300, Connections = 8; // It takes many to meet the moment.
    server.on("/broken", { .body = "half of it", .delivery = CutOff });
    server.on("/moved", { .status = 302, .headers = { { "Location", "/whole" } } });
    server.on("/whole", { "here" });
    std::vector<net::Pending> reads;
    for (int round = 0; round < Rounds; ++round) {
        for (int index = 0; index < Connections; ++index) {
            // The empty action ignores the outcome; these transfers are there to break while the
            // redirected reads change from /moved to /whole.
            reads.push_back(net::send({ .url = server.url("/broken"), .isRead = true }, {}));
            reads.push_back(send({ .url = server.url("/moved"), .isRead = true }));
        }
        ASSERT_TRUE(eventually([&] { return replies.size() == (round + 1) * Connections; }));
    }
    EXPECT_EQ(std::ranges::count(replies, "here", &net::Response::body), replies.size());
}

TEST_F(Http, waitingForAConnectionCountsTowardsTheTimeOutOfData)
{
    server.on("/slow", { .delivery = Never });
    std::vector<net::Pending> six;
    // Six unanswered reads take up all connections for data, so the next request has to wait for a
    // place.
    for (int index = 0; index < 6; ++index)
        six.push_back(send({ .url = server.url("/slow"), .timeout = 1000, .isRead = true }));
    // The 0.05 s run while it waits. As it was never sent, the failure is NotConnected and not
    // TimedOut.
    EXPECT_EQ(load({ .url = server.url("/seventh"), .timeout = 0.05 }).failure, Failure::NotConnected);
    EXPECT_TRUE(server.requests("/seventh").isEmpty());
}

TEST_F(Http, withoutNetworkNothingGoesOut)
{
    int changes = 0;
    observe(net::reachDidChange, { owner.get(), [&] { ++changes; } });
    net::overrideReach(net::Reach::Wifi);
    net::overrideReach(net::Reach::None);
    EXPECT_EQ(load({ server.url() }).failure, Failure::NoNetwork);
    EXPECT_TRUE(server.requests().isEmpty());

    net::overrideReach(std::nullopt);
    // The server has no answer set for this address, so its 404 proves that the request went out
    // again.
    EXPECT_EQ(load({ server.url() }).status, 404);
    EXPECT_EQ(changes, 2);
}

TEST_F(Http, droppingEndsTheTransfer)
{
    server.on("/", { .delivery = Never });
    net::Pending pending = send({ .url = server.url(), .timeout = 1000 });
    ASSERT_TRUE(eventually([&] { return !server.requests().isEmpty(); }));
    // Dropping the Pending closes the connection at the server's end as well and delivers no
    // reply, not even a failure.
    pending = {};
    EXPECT_TRUE(eventually([&] { return server.openConnections() == 0; }));
    EXPECT_TRUE(replies.isEmpty());
}

TEST_F(Http, droppingSilencesAReplyThatWaitsForTheMainThread)
{
    net::overrideReach(net::Reach::None); // The reply is on its way at once.
    net::Pending pending = send({ server.url("/dropped") });
    // The new request is sent before the assignment drops the old one, whose reply is already
    // under way to the main thread. It must be held back there, so one reply arrives, that of
    // /kept.
    pending = send({ server.url("/kept") });
    ASSERT_TRUE(eventually([&] { return !pending; }));
    ASSERT_EQ(replies.size(), 1);
    EXPECT_EQ(replies[0].url, server.url("/kept"));
}

TEST_F(Http, aReplyMayDestroyItsOwner)
{
    struct Screen : Object {
        net::Pending pending;
    };
    auto screen = make<Screen>();
    // The reply destroys the screen and with it the Pending that belongs to this very transfer, so
    // the sender may use neither once the action has run.
    screen->pending = net::send({ server.url() }, { screen.get(), [&] { screen = nullptr; } });
    EXPECT_TRUE(eventually([&] { return !screen; }));
}

TEST_F(Http, aWorkerNeedsNoMainThreadAndIsReleasedAtTheEnd)
{
    server.on("/", { "answer" });
    server.on("/never", { .delivery = Never });
    std::promise<QByteArray> body;
    Failure last = Failure::None;
    // fetch blocks its thread until the reply is there. The main thread meanwhile waits in get()
    // without handling events, so a fetch that needed it would hang both.
    onWorkerThread([&] {
        body.set_value(net::fetch({ server.url() }).body);
        last = net::fetch({ .url = server.url("/never"), .timeout = 1000 }).failure;
    });
    EXPECT_EQ(body.get_future().get(), "answer");
    // The second fetch must have reached the server before the program finishes, or there would be
    // no waiting worker to release.
    EXPECT_TRUE(eventually([&] { return server.requests().size() == 2; }));
    Program::finish();
    // Read without a lock, so finish() must not return before the worker has stored its result.
    EXPECT_EQ(last, Failure::Unreachable);
}

TEST_F(Http, sixDownloadsAtATimeNeverHoldUpData)
{
    server.on("/slow", { .delivery = Never });
    std::vector<net::Pending> downloads;
    // Each download has a file of its own, as those into one file wait for each other and would
    // not fill the six places.
    for (int index = 0; index < 6; ++index)
        downloads.push_back(send({ .url = server.url("/slow"), .saveTo = file + char('a' + index), .timeout = 1000 }));
    const net::Pending seventh = send({ .url = server.url("/seventh"), .saveTo = file, .timeout = 0.01 });
    ASSERT_TRUE(eventually([&] { return server.requests().size() == 6; }));

    EXPECT_EQ(load({ server.url("/data") }).status, 404);
    // Ten times the time-out of the seventh, which must still be waiting: for downloads the time
    // in the queue doesn't count. Once a place is free its time runs and it ends.
    runFor(0.1);
    EXPECT_TRUE(seventh) << "Waiting for its turn is no time-out";
    downloads.pop_back();
    EXPECT_TRUE(eventually([&] { return !seventh; }));
}

TEST_F(Http, savesOnlyWhatWasAskedFor)
{
    serveRanges();
    server.on("/whole", { "new", "IMAGE/png" });
    server.on("/page", { "<html>" });
    server.on("/cut", { .body = "abcdef", .type = "image/png", .delivery = CutOff });
    const struct {
        QString path;
        QByteArray range;
        Failure failure;
        QByteArray saved;
        QByteArray body = {};
    } cases[] = {
        { "/rest", "bytes=4-", Failure::None, "0123456789" },
        { "/rest", "bytes=2-", Failure::None, "0123456789" },
        { "/rest", "bytes=6-", Failure::CannotSave, "0123" },
        { "/whole", "bytes=4-", Failure::None, "new" },
        { "/cut", "bytes=4-", Failure::CutOff, "abc" },
        { "/page", "bytes=4-", Failure::WrongType, "0123" },
        { "/missing", "bytes=4-", Failure::None, "0123", "Not found" },
    };
    for (const auto &[path, range, failure, saved, body] : cases) {
        SCOPED_TRACE((path + range).toStdString());
        Files::write(file, "0123");
        const net::Response response = load(
            { .url = server.url(path), .headers = { { "Range", range } }, .saveTo = file, .expectType = "image/" });
        EXPECT_EQ(response.failure, failure);
        EXPECT_EQ(Files::read(file).toStdString(), saved.toStdString());
        EXPECT_EQ(response.body, body);
    }
    // The file itself stands where a folder would be needed.
    EXPECT_EQ(load({ .url = server.url("/whole"), .saveTo = file + "/below" }).failure, Failure::CannotSave);
}

TEST_F(Http, aDownloadWaitsForTheEarlierOneIntoItsFile)
{
    serveRanges();
    // Stalled sends half of the body and keeps the connection, so the first download holds the
    // file with 01234 in it.
    server.on("/", { .body = "0123456789", .delivery = Stalled });
    net::Pending first = send({ .url = server.url(), .saveTo = file, .timeout = 1000 });
    ASSERT_TRUE(eventually([&] { return Files::read(file) == "01234"; }));

    const net::Pending second
        = send({ .url = server.url("/rest"), .headers = { { "Range", "bytes=5-" } }, .saveTo = file });
    runFor(0.1);
    // Both write to one file, so the second isn't even sent until the first has ended. Then its
    // part from 5 fits behind the 5 bytes already there.
    EXPECT_TRUE(server.requests("/rest").isEmpty());
    first = {};
    ASSERT_TRUE(eventually([&] { return !second; }));
    EXPECT_EQ(Files::read(file), "0123456789");
}

TEST_F(Http, cookiesAreSharedAndAnnouncedBeforeTheReply)
{
    int changes = 0;
    // Adds 1 just when no reply has been collected yet, so a notice that came after its reply
    // would be missing from the count.
    observe(net::Cookies::didChange, { owner.get(), [&] { changes += replies.isEmpty(); } });
    server.on("/login", { .headers = { { "Set-Cookie", "a=1" }, { "Set-Cookie", "b=2; Domain=elsewhere.invalid" } } });
    load({ server.url("/login") });
    load({ server.url("/login") });
    // The second login sets the same value again, which is no change, and the cookie for a foreign
    // domain is refused.
    EXPECT_EQ(changes, 1);

    // A download sends the same cookies as other requests.
    load({ .url = server.url("/picture"), .saveTo = file });
    EXPECT_EQ(server.requests().last().header("Cookie"), "a=1");
    ASSERT_EQ(net::Cookies::all().size(), 1);
    net::Cookies::remove(net::Cookies::all().first());
    load({ server.url() });
    EXPECT_TRUE(server.requests().last().header("Cookie").isNull());
    EXPECT_EQ(changes, 2);
}

TEST_F(Http, onlyLastingCookiesAreKeptBetweenRuns)
{
    const QString path = Files::documents() + "/cookies.txt";
    const QByteArray lasting = "kept=1; expires=Fri, 01-Jan-2100 00:00:00 GMT; domain=127.0.0.1; path=/\n";
    // The expired cookie and the unreadable line are dropped on reading. The session cookie isn't
    // written, so the file ends up with the lasting line alone.
    Files::write(path, lasting + "old=1; expires=Sat, 01-Jan-2000 00:00:00 GMT; domain=127.0.0.1; path=/\n;;\n");
    server.on("/", { .headers = { { "Set-Cookie", "session=1" } } });
    load({ server.url() });
    EXPECT_EQ(server.requests().last().header("Cookie"), "kept=1");
    EXPECT_EQ(Files::read(path).toStdString(), lasting.toStdString());

    net::Cookies::clear();
    EXPECT_EQ(Files::read(path), "");
}

}
