#pragma once

#include "base/action.h"

#include <QByteArray>
#include <QList>
#include <QString>

#include <atomic>

namespace net {

struct Header {
    QByteArray name;
    QByteArray value;
};

// A field of a form, or a file in it.
struct FormPart {
    QByteArray name;
    QByteArray value;
    QString fileName = {}; // Null for a plain field.
    QByteArray type = {};
};

// How much of a body has come, from 0 to 1. It stays 0 if the server names no length. Ask as often as it is shown.
using Progress = std::atomic<double>;

struct Request {
    QString url; // Sent as it stands, so it must be escaped.
    QByteArray method = "GET";
    QList<Header> headers = {}; // Sent in this order.
    QByteArray body = {};
    QList<FormPart> form = {}; // In place of a body.
    QString saveTo = {}; // A file that takes the body as it arrives: appended after status 206, else anew.
    QByteArray expectType = {}; // Such as "image/": any other type ends the request before anything is saved.
    qint64 largestFile = 32 << 20; // Bytes. Nothing stays of a longer one.
    double timeout = 10; // Seconds without any byte. Without `saveTo`, waiting for a connection counts.
    bool isRead = false; // A GET or HEAD that changes nothing, so it may go out again. All else goes out once.
    std::shared_ptr<Progress> progress = {};
};

enum class Failure {
    None,
    NoNetwork, // The device had none.
    NotConnected, // No connection came about, in time or at all.
    BadAddress,
    TimedOut,
    Unreachable, // The connection ended without an answer, or a redirect leads nowhere.
    CutOff,
    TooLarge, // Also a small body that unpacks to one.
    WrongType,
    CannotSave
};

// Surely nothing has left the device. Any other failure may come after the server has acted.
constexpr bool isUnsent(Failure failure)
{
    return failure == Failure::NoNetwork || failure == Failure::NotConnected || failure == Failure::BadAddress;
}

struct Response {
    Failure failure = Failure::None;
    int status = 0;
    QList<Header> headers = {};
    QByteArray body = {};
    QString url = {}; // Exactly the text asked for.

    bool isOk() const { return failure == Failure::None && status / 100 == 2; }
    QByteArray header(const QByteArray &name) const; // In any case; null if there is none.
};

// A request under way. Dropping or replacing it ends the transfer and silences its callback; what was sent stays sent.
class [[nodiscard]] Pending {
public:
    Pending() = default;
    Pending(Pending &&other) noexcept;
    Pending &operator=(Pending &&other) noexcept;
    ~Pending();

    explicit operator bool() const; // Still waiting for the reply.

private:
    friend Pending send(const Request &request, Action<const Response &> done);

    quint64 ticket_ = 0;
};

// `done` runs once, later, on the main thread.
Pending send(const Request &request, Action<const Response &> done);

int countUnderWay(); // Calls of send() whose `done` has yet to run.
inline bool isBusy()
{
    return countUnderWay() > 0;
}

// Waits for the reply. Only for worker threads.
Response fetch(const Request &request);

}
