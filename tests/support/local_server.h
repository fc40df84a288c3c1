#pragma once

#include <QHash>
#include <QList>
#include <QString>

#include <functional>
#include <memory>
#include <mutex>

class QTcpSocket;
class QThread;

// A tiny HTTP server on a free port of this computer. It has a thread of its own, so it answers whatever the test does.
//
//     server.on("/page", { "<h1>Hello</h1>" });
//     server.on("/old", { .status = 302, .headers = { { "Location", "/page" } } });
//     load(server.url("/old"));
class LocalServer {
public:
    struct Header {
        QByteArray name;
        QByteArray value;
    };

    struct Request {
        QByteArray method;
        QByteArray target; // Path and query, as they came.
        QList<Header> headers;
        QByteArray body;

        QByteArray header(const QByteArray &name) const; // In any case; null if there is none.
    };

    enum class Delivery {
        Whole,
        CutOff, // Half of the body, then the connection closes.
        Stalled, // Half of the body, then silence.
        Never,
        HungUp, // The connection closes without a word.
    };

    struct Reply {
        QByteArray body = {};
        QByteArray type = "text/html; charset=utf-8";
        int status = 200;
        QList<Header> headers = {};
        Delivery delivery = Delivery::Whole;
    };

    LocalServer();
    ~LocalServer();

    QString url(const QString &target = "/") const;

    // A path has no query. Unknown ones get status 404.
    void on(const QByteArray &path, const Reply &reply);
    void answer(const QByteArray &path, std::function<Reply(const Request &)> answer); // Runs on the server's thread.

    QList<Request> requests(const QByteArray &path = {}) const; // So far, in order; without a path all of them.
    int openConnections() const;

private:
    void serve(QTcpSocket &socket);
    Reply replyTo(const Request &request);

    std::unique_ptr<QThread> thread_;
    int port_ = 0;

    mutable std::mutex mutex_;
    QHash<QByteArray, std::function<Reply(const Request &)>> answers_;
    QList<Request> requests_;
    int openConnections_ = 0;
};
