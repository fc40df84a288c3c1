/*
 * Starts a shop for a test and talks to it as a small HTTP client. get() and post() sign an
 * address and end in send(), which opens a new socket for the request and reads the raw reply;
 * expectCodes() runs its rows through these two. Complaints that a test does not take make
 * TearDown() fail.
 */
#include "sampleshop/shop_fixture.h"

#include "sampleshop/actions/action.h"
#include "sampleshop/checks/identity.h"

#include <QTcpSocket>

namespace sampleshop {

// The name must match in case. The first match wins, trimmed of the carriage return that the split
// leaves; without a match the result is empty.
QByteArray WireReply::header(const QByteArray &name) const
{
    for (const QByteArray &line : head.split('\n')) {
        if (line.startsWith(name + ':'))
            return line.mid(name.size() + 1).trimmed();
    }
    return {};
}

std::string column(const Json &list, const char *key)
{
    QStringList texts;
    for (const Json &entry : list)
        texts.append(entry.at(key).is_number() ? QString::fromUtf8(bytesOf(entry[key])) : entry[key].get<QString>());
    return texts.join(' ').toStdString();
}

void Shop::SetUp()
{
    // A fatal failure here makes GoogleTest skip the body of the test.
    ASSERT_TRUE(shop.start());
}

void Shop::TearDown()
{
    EXPECT_EQ(shop.complaints().join('\n').toStdString(), "");
}

Json Shop::get(const QString &action, const QString &query)
{
    return fetch(signedAddress(action, query)).json();
}

Json Shop::post(const QString &action, const QString &query, const QByteArray &body)
{
    return send("POST", signedAddress(action, query), FormHeader, body).json();
}

void Shop::expectCodes(const QList<Case> &cases)
{
    for (const auto &[action, query, code, body] : cases) {
        const Json reply = body.isEmpty() ? get(action, query) : post(action, query, body);
        // A reply that is an array has no errorCode and counts as 0.
        const int actual = reply.is_array() ? 0 : reply.at("errorCode").get<int>();
        // Complaints are taken only if the row expects one and the request was refused. A
        // complaint behind a row that expects a plain refusal therefore stays and fails the test
        // in TearDown().
        const bool complains = code == Case::Complaint && actual == Code::Refused && !shop.takeComplaints().isEmpty();
        EXPECT_EQ(complains ? Case::Complaint : actual, code)
            << qPrintable(action + ' ' + query) << ": " << reply.dump();
    }
}

QString Shop::signedAddress(const QString &action, const QString &query, Time clockError)
{
    const Action *entry = findAction(action);
    // The clock error goes into both the timestamp and the time code, so the two still agree with
    // each other.
    const QString time = QString::number(QDateTime::currentSecsSinceEpoch() + clockError);
    // One arg() call fills in the values in a single pass, so an escape such as %26 in the query
    // is not taken for a placeholder.
    return QString(
        "%1?action=%2&user_client=iphone&client_version=4.8.1%3&udid=%4&time_code=%5&timestamp=%6&union_id=537-50")
        .arg(entry ? entry->paths.first() : Path::Api, action, query.isEmpty() ? "" : '&' + query, Udid,
            timeCode("iphone", action, time, Udid), time);
}

WireReply Shop::fetch(const QString &address, const QByteArray &headers)
{
    return send("GET", address, headers, {});
}

WireReply Shop::send(
    const QByteArray &method, const QString &address, const QByteArray &headers, const QByteArray &body)
{
    QTcpSocket socket;
    socket.connectToHost("127.0.0.1", shop.port());
    if (!socket.waitForConnected())
        return {};
    // Queries may hold ready escapes. Encoding turns A%26B into A%2526B, and the replacement
    // brings back A%26B; other letters stay encoded as UTF-8.
    socket.write(method + ' ' + address.toUtf8().toPercentEncoding("/?&=+,:;()[]").replace("%25", "%")
        + " HTTP/1.1\r\nHost: " + host + ':' + QByteArray::number(shop.port())
        + "\r\nContent-Length: " + QByteArray::number(body.size()) + "\r\n" + headers + "\r\n" + body);
    QByteArray bytes;
    // Reads until the connection closes, or until Qt's default wait of 30 seconds passes without
    // new bytes.
    while (socket.waitForReadyRead())
        bytes += socket.readAll();
    const qsizetype end = bytes.indexOf("\r\n\r\n");
    // The status is the second word of the reply; with no bytes at all it becomes 0.
    return { bytes.split(' ').value(1).toInt(), bytes.left(end), bytes.mid(end + 4) };
}

}
