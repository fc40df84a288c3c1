#pragma once

#include "net/gzip_reader.h"
#include "net/http.h"

#include <QFile>
#include <QTimer>
#include <QUrl>

class QNetworkAccessManager;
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

    void start(QNetworkAccessManager &manager);
    void finish(Failure failure); // Calls `done`, the first time only.

private:
    void readHead();
    Failure beginBody();
    bool openFile();
    Failure takeBody();
    Failure outcome();
    void close();

    const Request request_;
    const QUrl url_;
    Done done_;
    Response response_;

    QNetworkReply *reply_ = nullptr;
    QTimer silence_;
    bool hasBodyBegun_ = false;
    std::optional<GzipReader> gzip_;
    QFile file_;
};

}
