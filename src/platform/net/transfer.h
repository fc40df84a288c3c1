#pragma once

#include "net/gzip_reader.h"
#include "net/http.h"

#include <QFile>
#include <QNetworkAccessManager>
#include <QTimer>
#include <QUrl>

class QNetworkReply;

namespace net {

// One request on its way, on the network thread. Destroying it ends it in silence and closes its file.
class Transfer : public QObject {
public:
    using Done = std::function<void(const Response &)>;

    Transfer(const Request &request, Done done);
    ~Transfer() override;

    const Request &request() const { return request_; }
    const QUrl &url() const { return url_; } // Not valid for a bad address.
    bool isRunning() const { return reply_; }
    bool isFinished() const { return !done_; }

    void start(QNetworkAccessManager &shared); // Only reads use its connections.
    void finish(Failure failure); // Calls `done`, the first time only.

private:
    void connectFirst();
    void sendTo(const QUrl &url);
    bool wasDroppedUnsent() const;
    int status() const;
    bool isSentOn() const;
    void followRedirect();
    void readHead();
    Failure beginBody();
    bool openFile();
    Failure takeBody();
    Failure keep(const QByteArray &piece);
    Failure outcome();
    void close();
    void dropReply();

    Request request_; // As redirects have left it.
    const QUrl url_;
    Done done_;
    Response response_;

    // What goes out once needs a fresh connection: the server may be closing an idle one at this moment.
    std::optional<QNetworkAccessManager> ownManager_;
    QNetworkAccessManager *manager_ = nullptr; // That one, or the shared one.
    QNetworkReply *reply_ = nullptr;
    bool isSent_ = false; // Or a part of it, as far as is known: Qt has it.
    bool hasLeft_ = false; // Qt has sent it for certain.
    bool isSecondTry_ = false;
    int redirects_ = 0;
    QTimer silence_;
    bool hasBodyBegun_ = false;
    std::optional<GzipReader> gzip_;
    QFile file_;
};

}
