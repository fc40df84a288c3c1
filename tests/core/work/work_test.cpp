/*
 * Runs services by their type name and checks what their completions report, first with real
 * requests to a local server and then with small services defined here. Work happens on worker
 * threads and reports arrive on the main thread, so the helpers drain the workers before the
 * queued deliveries. For cancellation, a gated service is stopped in the middle of its work:
 * startGated returns once it is inside, the test changes the situation, and letGatedEnd lets it go
 * on.
 */
#include "base/threads.h"
#include "core/work/service.h"
#include "core/work/url_service.h"
#include "support/local_server.h"
#include "support/service_test.h"

#include <QSemaphore>

namespace {

using Status = VLService::Status;
namespace Url = VLURLService;

// Keeps a copy of each service reported to it. It is also the target of its completion, so its
// lifetime decides whether running work is still wanted.
struct Starter : Object, VLServiceTarget {
    void didFinish(const VLService &service)
    {
        EXPECT_TRUE(isMainThread());
        heard.append(service);
    }
    VLServiceCompletion completion() { return { this, &Starter::didFinish }; }

    QList<VLService> heard;
};

VLService finished(const QString &type, const QList<Value::Entry> &parameters)
{
    const auto starter = make<Starter>();
    VLService::startAsyncService(type, Value::dictionary(parameters), starter->completion());
    EXPECT_TRUE(eventually([&] { return !starter->heard.isEmpty(); }));
    // The first report has arrived, but a surplus one might still be under way; draining both
    // sides makes the count below meaningful.
    Threads::waitForWorkers();
    Threads::deliverToMainThread();
    EXPECT_EQ(starter->heard.size(), 1);
    return starter->heard.at(0);
}

QSemaphore entered;
QSemaphore gate;
// Incremented on worker threads, hence atomic.
std::atomic<int> childrenRun = 0;

// Waits at the gate, then starts a child.
QString gatedType()
{
    return VLService::typeForClass("Test", "gated", [](VLService &service) {
        // Announced before waiting at the gate, so that startGated can return while the service is
        // held.
        entered.release();
        gate.acquire();
        // Started after the gate, so the count shows whether the service was still allowed to go
        // on.
        service.startChildService(VLService::typeForClass("Test", "child", [](VLService &) { ++childrenRun; }), {});
    });
}

void startGated(Starter &starter, int number)
{
    // The number travels as the parameters and tells the runs apart in the reports.
    VLService::startAsyncService(gatedType(), number, starter.completion());
    entered.acquire();
}

void letGatedEnd(int count)
{
    // The count must cover the services held at the gate, or a worker stays blocked and the wait
    // below cannot end.
    gate.release(count);
    Threads::waitForWorkers();
    Threads::deliverToMainThread();
}

}

TEST_F(ServiceTest, aWorkerRequestWithTheCommonPartIsAccepted)
{
    // The key contains a space, separators and something that looks like an escape. It must reach
    // the server unchanged, so it has to be encoded exactly once.
    const VLService service = finished(Url::sendRequest(),
        { { Url::Url, VLServiceUtils::assembleUrlCommonPartWithActionName("suggest") },
            { Url::Parameters, Value::dictionary({ { "key", "耳机 &=%41" } }) } });
    EXPECT_EQ(service.status, Status::Fine);
    EXPECT_EQ(service.result[Url::Result]["errorCode"], Value(0));
    EXPECT_EQ(lastRequest("suggest").value("key"), "耳机 &=%41");
    EXPECT_EQ(VLServiceUtils::assembleUrlCommonPartWithActionName({}), "");
}

TEST(Work, aRequestFailsWithoutJsonButNotForItsStatus)
{
    LocalServer server;
    server.on("/json", { .body = "[1]", .status = 500 });
    server.on("/page", { "<html>" });
    server.on("/dead", { .delivery = LocalServer::Delivery::HungUp });
    // A null message stands for success. JSON is accepted even with status 500, whereas a page
    // that is not JSON fails although it was delivered.
    const std::pair<QString, QString> cases[]
        = { { "/json", {} }, { "/page", "未知数据格式" }, { "/dead", "你的网络有问题" } };
    for (const auto &[path, message] : cases) {
        const VLService service = finished(Url::sendRequest(), { { Url::Url, server.url(path) } });
        EXPECT_EQ(service.statusMsg, message);
        EXPECT_EQ(service.status, message.isNull() ? Status::Fine : Status::Failed);
    }
    // A type nobody has defined still reports to its completion instead of leaving the starter
    // waiting.
    const VLService unknown = finished("Nobody.nothing", {});
    EXPECT_EQ(unknown.status, Status::Failed);
    EXPECT_EQ(unknown.statusMsg, "未知数据格式");
}

TEST(Work, fieldsAndFilesGoOutInTheirForms)
{
    LocalServer server;
    // These values would come out wrong if & were left bare or %41 were taken for an escape. Forms
    // encode them as 1%262 and %2541; multipart bodies carry them as they are.
    const Value fields = Value::dictionary({ { "a", "1&2" }, { "b", "%41" } });
    const QList<Value::Entry> post { { Url::Url, server.url() }, { Url::Method, "POST" }, { Url::Parameters, fields } };
    finished(Url::sendRequest(), { { Url::Url, server.url() }, { Url::Parameters, fields } });
    finished(Url::sendRequest(), post);
    finished(Url::sendMultiPartFormRequest(), post);
    // The length is given because the first byte is zero and would end a C string.
    const QByteArray bytes("\0\xff", 2);
    finished(Url::sendMultiPartFormRequest(),
        { { Url::Url, server.url() },
            { Url::FileArray, Value::list({ Url::file("f", "a\".png", "image/png", bytes) }) } });

    const auto requests = server.requests();
    ASSERT_EQ(requests.size(), 4);
    const QByteArray mark = "--B2VUTIT6920SFFPCZZANQBMJ88150225ZJK";
    const QByteArray head = mark + "\r\nContent-Disposition: form-data; name=";
    EXPECT_EQ(requests[0].target, "/?a=1%262&b=%2541");
    EXPECT_EQ(requests[1].body, "a=1%262&b=%2541");
    EXPECT_EQ(requests[2].body, head + "\"a\"\r\n\r\n1&2\r\n" + head + "\"b\"\r\n\r\n%41\r\n" + mark + "--");
    // In the body two dashes precede the boundary; the header names it without them.
    EXPECT_EQ(requests[2].header("Content-Type"), "multipart/form-data; boundary=" + mark.mid(2));
    // A quote in the file name becomes %22, since a bare one would close the quoted name early.
    EXPECT_EQ(requests[3].body,
        head + "\"f\"; filename=\"a%22.png\"\r\nContent-Type: image/png\r\n\r\n" + bytes + "\r\n" + mark + "--");
}

TEST(Work, aChildsFailureEndsTheRoot)
{
    // The parent sets its own result after starting the child, yet the root ends with the child's
    // 7 and its message, not with 8.
    const QString type = VLService::typeForClass("Test", "parent", [](VLService &service) {
        const auto fail = [](VLService &child) {
            child.result = 7;
            child.failedWithMsg("坏了");
        };
        service.startChildService(VLService::typeForClass("Test", "failing", fail), {});
        service.result = 8;
    });
    const VLService service = VLService::startSyncService(type, {});
    EXPECT_EQ(service.status, Status::Failed);
    EXPECT_EQ(service.statusMsg, "坏了");
    EXPECT_EQ(service.result.integer(), 7);
}

TEST(Work, startingAgainCancelsTheFirstRunWhichStillReports)
{
    const auto starter = make<Starter>();
    // Both runs have the same target and type, so the second start cancels the first while it is
    // held at the gate. Either run still reports, but the cancelled one gets no child started.
    startGated(*starter, 1);
    startGated(*starter, 2);
    letGatedEnd(2);
    ASSERT_EQ(starter->heard.size(), 2);
    for (const VLService &service : starter->heard)
        EXPECT_EQ(service.status, service.parameters.integer() == 1 ? Status::Cancelled : Status::Fine);
    EXPECT_EQ(childrenRun, 1);
}

TEST(Work, droppingTheTargetCancelsUnlessSomebodyResponds)
{
    const auto responder = make<Starter>();
    // The temporary starter is gone at the end of this statement, which cancels the held service.
    // A responder added afterwards hears of the cancellation but doesn't undo it; in the second
    // round it is there beforehand and keeps the service running.
    startGated(*make<Starter>(), 1);
    VLServiceCenter::defaultCenter().addResponder(responder->completion(), gatedType()); // Too late for that one.
    letGatedEnd(1);
    startGated(*make<Starter>(), 2);
    letGatedEnd(1);
    ASSERT_EQ(responder->heard.size(), 2);
    EXPECT_EQ(responder->heard[0].status, Status::Cancelled);
    EXPECT_EQ(responder->heard[1].status, Status::Fine);
    EXPECT_EQ(childrenRun, 1);
}

TEST(Work, aTargetThatAlsoRespondsHearsOnce)
{
    const auto starter = make<Starter>();
    VLServiceCenter &center = VLServiceCenter::defaultCenter();
    center.addResponder(starter->completion(), gatedType());
    center.addResponder(starter->completion(), gatedType());
    startGated(*starter, 1);
    letGatedEnd(1);
    EXPECT_EQ(starter->heard.size(), 1);
    // The name is a pattern here, and two registrations of the same completion count as one.
    EXPECT_EQ(center.completionsFor("T?st.*").size(), 1);
    EXPECT_EQ(center.completionsFor("Test.child").size(), 0);
}
