/*
 * Turns a request that a service sends into a short line of text and compares it with the expected
 * one. A call is made twice: first towards a host that can't exist, to learn the port from the
 * debug output, then towards the test shop, which records what arrives.
 */
#include "services/wire_test.h"

#include "base/debug.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"

#include <QRegularExpression>

static QString describe(const sampleshop::Request &request, const QString &port)
{
    // The groups catch the action, its own parameters, and whatever follows the signature. The
    // parameters that are the same for all services, or change from run to run, are matched but
    // not captured.
    static const QRegularExpression signedQuery(R"(\?action=(\w+)&user_client=\w+&client_version=[\d.]+(.*)&udid=\w+)"
                                                R"(&time_code=\w+&timestamp=\d+&union_id=[^&]+)"
                                                R"((?:&permanent_id=\w*)?(?:&token_id=\w+)?&?(.*))");
    const auto parts = signedQuery.match(request.address);
    if (!parts.hasMatch())
        return request.address;
    QStringList words { parts.captured(1) + parts.captured(2) };
    if (!parts.captured(3).isEmpty())
        words.append("tail " + parts.captured(3));
    if (port != "82")
        words.append("port " + port);
    if (request.path != "/index.php")
        words.append("script " + request.path.mid(1));
    if (request.method == "POST")
        words.append(request.files.isEmpty() ? "POST " + QString::fromUtf8(request.body) : "POST with files");
    return words.join(" | ");
}

// Only port 82 is ever replaced, and no test may listen there. So the port is read from the debug line of a request
// whose host can't exist.
static QString portAskedFor(const std::function<void()> &send)
{
    const Value server = UserDefaults::value(Prefix::Api);
    UserDefaults::set(Prefix::Api, "http://no shop:82/index.php");
    setVerbose(true);
    testing::internal::CaptureStderr();
    send();
    // Cuts out what stands between the host and the next slash, so "no shop:8282/index.php" gives
    // 8282.
    const QString lines = QString::fromStdString(testing::internal::GetCapturedStderr());
    setVerbose(false);
    UserDefaults::set(Prefix::Api, server);
    return lines.section("no shop:", 1).section('/', 0, 0);
}

QString WireTest::requestSentBy(const std::function<void()> &send)
{
    const QString port = portAskedFor(send);
    // The shop's list keeps growing, so the count taken before the call is the index of the new
    // request.
    const qsizetype countBefore = sent().size();
    send();
    const QList<sampleshop::Request> requests = sent();
    return requests.size() > countBefore ? describe(requests[countBefore], port) : "nothing";
}

void WireTest::expectSent(const QList<Sent> &cases)
{
    for (const auto &[send, request] : cases)
        EXPECT_EQ(requestSentBy(send), request);
    shop.stop(); // Each request has had its complaints by then.
    shop.takeComplaints();
}
