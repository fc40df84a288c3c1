#include "net/transfer.h"

#include "base/debug.h"
#include "net/cookie_jar.h"

#include <QDir>
#include <QNetworkReply>
#include <QSslError>
#include <QUuid>

namespace net {

constexpr qint64 LargestInMemory = 8 << 20;

static QUrl urlOf(const QString &address)
{
    // Qt's strict parser lets letters beyond ASCII pass.
    if (std::ranges::any_of(address, [](QChar unit) { return unit <= u' ' || unit > u'~'; }))
        return {};
    const QUrl url(address.section('#', 0, 0), QUrl::StrictMode);
    return (url.scheme() == "http" || url.scheme() == "https") && !url.host().isEmpty() ? url : QUrl();
}

// A line break would begin a header of the caller's choice.
static QByteArray oneLine(QByteArray text)
{
    return text.replace('\r', ' ').replace('\n', ' ');
}

static QByteArray quoted(const QByteArray &name)
{
    return '"' + oneLine(name).replace('"', "%22") + '"';
}

static QByteArray formBody(const QList<FormPart> &form, const QByteArray &boundary)
{
    QByteArray body;
    for (const FormPart &part : form) {
        body += "--" + boundary + "\r\nContent-Disposition: form-data; name=" + quoted(part.name);
        if (!part.fileName.isNull())
            body += "; filename=" + quoted(part.fileName.toUtf8());
        if (!part.type.isEmpty())
            body += "\r\nContent-Type: " + oneLine(part.type);
        body += "\r\n\r\n" + part.value + "\r\n";
    }
    return body + "--" + boundary + "--\r\n";
}

namespace {

// When a connection closes before any answer, Qt sends the request again, although the server may have acted on it.
// It has no switch for that, but gives up if the body can't be rewound. So even a GET gets one, which is empty.
class OnceOnlyBody : public QIODevice {
public:
    explicit OnceOnlyBody(const QByteArray &bytes)
        : bytes_(bytes)
    {
        open(ReadOnly | Unbuffered);
    }

    bool reset() override { return false; }
    qint64 size() const override { return bytes_.size(); }

private:
    qint64 readData(char *data, qint64 most) override
    {
        const qint64 count = std::min(most, size() - pos());
        std::copy_n(bytes_.constData() + pos(), count, data);
        return count;
    }
    qint64 writeData(const char *, qint64) override { return -1; }

    const QByteArray bytes_;
};

}

static QNetworkReply *sendOnce(
    QNetworkAccessManager &manager, QNetworkRequest head, const QByteArray &method, const QByteArray &bytes)
{
    head.setAttribute(QNetworkRequest::Http2AllowedAttribute, false);
    head.setRawHeader("Connection", "close");
    auto *const body = new OnceOnlyBody(bytes);
    QNetworkReply *const reply = manager.sendCustomRequest(head, method, body);
    body->setParent(reply);
    return reply;
}

// What connectToHost() does, but the reply tells when the connection stands, and the next request goes through it.
static QNetworkReply *connectThrough(QNetworkAccessManager &manager, const QUrl &url)
{
    QUrl host = url.adjusted(QUrl::RemovePath | QUrl::RemoveQuery);
    host.setScheme("preconnect-" + url.scheme());
    host.setPort(url.port(url.scheme() == "https" ? 443 : 80));
    QNetworkRequest head(host);
    head.setAttribute(QNetworkRequest::Http2AllowedAttribute, false);
    return manager.get(head);
}

static void nameCertificateFaults(QNetworkReply &reply)
{
    const auto name = [host = reply.url().host()](const QList<QSslError> &errors) {
        QStringList faults;
        for (const QSslError &error : errors)
            faults += error.errorString();
        debugLine(QString("The certificate of %1 isn't trusted: %2").arg(host, faults.join("; ")));
    };
    QObject::connect(&reply, &QNetworkReply::sslErrors, &reply, name);
}

static QNetworkReply *sendThrough(QNetworkAccessManager &manager, const QUrl &url, const Request &request)
{
    QNetworkRequest head(url);
    head.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
    for (const auto &[name, value] : request.headers)
        head.setRawHeader(oneLine(name), oneLine(value));
    // With this header Qt leaves the unpacking to us, so there is only one way of it.
    if (!head.hasRawHeader("Accept-Encoding"))
        head.setRawHeader("Accept-Encoding", request.saveTo.isEmpty() ? "gzip" : "identity");

    QByteArray body = request.body;
    if (!request.form.isEmpty()) {
        const QByteArray boundary = QUuid::createUuid().toByteArray(QUuid::Id128);
        head.setRawHeader("Content-Type", "multipart/form-data; boundary=" + boundary);
        body = formBody(request.form, boundary);
    }

    if (request.isRead)
        return request.method == "HEAD" ? manager.head(head) : manager.get(head);
    if (!body.isEmpty() && !head.hasRawHeader("Content-Type"))
        head.setRawHeader("Content-Type", "application/x-www-form-urlencoded");
    return sendOnce(manager, head, request.method, body);
}

Transfer::Transfer(const Request &request, Done done)
    : request_(request)
    , url_(urlOf(request.url))
    , done_(std::move(done))
    , response_ { .url = request.url }
{
    Q_ASSERT(!request.isRead || request.method == "GET" || request.method == "HEAD");
    silence_.setInterval(int(std::clamp(request.timeout * 1000, 1.0, 86'400'000.0)));
    silence_.callOnTimeout(this, [this] { finish(Failure::TimedOut); });
    if (request.saveTo.isEmpty())
        silence_.start();
}

Transfer::~Transfer()
{
    close();
}

void Transfer::start(QNetworkAccessManager &shared)
{
    if (!silence_.isActive())
        silence_.start();
    manager_ = &shared;
    if (request_.isRead)
        sendTo(url_);
    else
        connectFirst();
}

// Once Qt has the request, a failure leaves open whether it has arrived. So Qt gets it when there is a connection.
void Transfer::connectFirst()
{
    ownManager_.emplace().setCookieJar(newCookieJarHandle());
    manager_ = &*ownManager_;
    reply_ = connectThrough(*manager_, url_);
    nameCertificateFaults(*reply_);
    connect(reply_, &QNetworkReply::finished, this, [this] {
        if (reply_->error() != QNetworkReply::NoError)
            return finish(Failure::NotConnected);
        dropReply();
        sendTo(url_);
    });
}

void Transfer::sendTo(const QUrl &url)
{
    isSent_ = true;
    hasLeft_ = false;
    debugLine(QString::fromLatin1(request_.method) + ' ' + url.host() + url.path(QUrl::FullyEncoded));
    reply_ = sendThrough(*manager_, url, request_);
    nameCertificateFaults(*reply_);
    if (!request_.saveTo.isEmpty())
        reply_->setReadBufferSize(LargestInMemory); // The server may be quicker than the disk.

    const auto heardSomething = [this] { silence_.start(); };
    connect(reply_, &QNetworkReply::metaDataChanged, this, heardSomething);
    connect(reply_, &QNetworkReply::readyRead, this, heardSomething);
    connect(reply_, &QNetworkReply::uploadProgress, this, [this](qint64 sent, qint64 total) {
        if (sent > 0 && sent < total) // A short body is taken at once, also by a dead server.
            silence_.start();
    });
    connect(reply_, &QNetworkReply::readyRead, this, [this] {
        if (isSentOn())
            return followRedirect();
        if (const Failure failure = takeBody(); failure != Failure::None)
            finish(failure);
    });
    if (request_.progress) {
        connect(reply_, &QNetworkReply::downloadProgress, this,
            [this](qint64 bytes, qint64 all) { *request_.progress = all > 0 ? double(bytes) / all : 0; });
    }
    connect(reply_, &QNetworkReply::requestSent, this, [this] { hasLeft_ = true; });
    connect(reply_, &QNetworkReply::finished, this, [this] {
        if (isSentOn())
            return followRedirect();
        if (!wasDroppedUnsent() || std::exchange(isSecondTry_, true))
            return finish(outcome());
        const QUrl target = reply_->url(); // A redirect may have led there.
        dropReply();
        sendTo(target);
    });
}

// When a connection breaks, Qt also gives up reads that only wait for one.
bool Transfer::wasDroppedUnsent() const
{
    return request_.isRead && !hasLeft_ && reply_->error() == QNetworkReply::RemoteHostClosedError;
}

int Transfer::status() const
{
    return reply_->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
}

bool Transfer::isSentOn() const
{
    return QList { 301, 302, 303, 307, 308 }.contains(status());
}

// Qt would take the cookies along to any host. And it would follow with a request that it may repeat, though the server
// may act only at the new address.
void Transfer::followRedirect()
{
    constexpr int Found = 302, SeeOther = 303;
    const bool isChange = request_.method != "GET" && request_.method != "HEAD";
    if (status() == SeeOther && isChange) {
        request_.method = "GET";
        request_.body.clear();
        request_.form.clear();
    }

    constexpr int MostRedirects = 20;
    const QByteArray location = reply_->rawHeader("Location");
    const QUrl target = urlOf(reply_->url().resolved(QUrl::fromEncoded(location)).toEncoded());
    const bool isLessSafe = reply_->url().scheme() == "https" && target.scheme() != "https";
    const bool givesBodyAway = target.host() != url_.host() && !(request_.body.isEmpty() && request_.form.isEmpty());
    // Some servers mean "do it there" by this, others "it is done, look there". What that page says is no answer.
    const bool isOpen = isChange && status() == Found;
    const bool isDeadEnd = location.isEmpty() || !target.isValid() || isLessSafe || givesBodyAway || isOpen;
    if (isDeadEnd || ++redirects_ > MostRedirects) {
        readHead();
        return finish(Failure::Unreachable);
    }
    dropReply();
    sendTo(target);
}

void Transfer::finish(Failure failure)
{
    if (isFinished())
        return;
    close();
    response_.failure = isSent_ || failure == Failure::BadAddress ? failure : Failure::NotConnected;
    std::exchange(done_, nullptr)(response_);
}

void Transfer::close()
{
    silence_.stop();
    file_.close();
    dropReply();
}

void Transfer::dropReply()
{
    if (QNetworkReply *reply = std::exchange(reply_, nullptr)) {
        reply->disconnect(this);
        // Later, because this may run inside one of the reply's signals.
        QMetaObject::invokeMethod(reply, &QNetworkReply::abort, Qt::QueuedConnection);
        reply->deleteLater();
    }
}

void Transfer::readHead()
{
    response_.status = status();
    for (const auto &[name, value] : reply_->rawHeaderPairs())
        response_.headers.append({ name, value });
}

Failure Transfer::beginBody()
{
    readHead();
    if (!response_.isOk())
        return Failure::None;
    if (!response_.header("Content-Type").toLower().startsWith(request_.expectType.toLower()))
        return Failure::WrongType;
    return request_.saveTo.isEmpty() || openFile() ? Failure::None : Failure::CannotSave;
}

bool Transfer::openFile()
{
    file_.setFileName(request_.saveTo);
    if (!QDir().mkpath(QFileInfo(file_).path())
        || !file_.open(QIODevice::Append | QIODevice::Unbuffered, QFile::ReadOwner | QFile::WriteOwner))
        return false;

    constexpr int PartialContent = 206;
    if (response_.status != PartialContent)
        return file_.resize(0);

    // The file may have grown since the caller measured it, while an earlier request was still running.
    bool isStated = false;
    const qint64 start = response_.header("Content-Range").split(' ').last().split('-').first().toLongLong(&isStated);
    return !isStated || (start <= file_.size() && file_.resize(start));
}

Failure Transfer::takeBody()
{
    if (!std::exchange(hasBodyBegun_, true)) {
        if (const Failure failure = beginBody(); failure != Failure::None)
            return failure;
    }
    if (reply_->bytesAvailable() == 0)
        return Failure::None;

    if (!gzip_ && response_.header("Content-Encoding").toLower() == "gzip")
        gzip_.emplace();
    const std::optional<QByteArray> piece
        = gzip_ ? gzip_->unpack(reply_->readAll(), LargestInMemory) : reply_->readAll();
    return piece ? keep(*piece) : Failure::CutOff;
}

Failure Transfer::keep(const QByteArray &piece)
{
    const bool isTooLarge = file_.isOpen() ? file_.size() + piece.size() > request_.largestFile
                                           : response_.body.size() + piece.size() > LargestInMemory;
    if (isTooLarge) {
        if (file_.isOpen())
            file_.remove();
        response_.body.clear();
        return Failure::TooLarge;
    }
    if (file_.isOpen())
        return file_.write(piece) == piece.size() ? Failure::None : Failure::CannotSave;
    response_.body += piece;
    return Failure::None;
}

Failure Transfer::outcome()
{
    if (const Failure failure = takeBody(); failure != Failure::None)
        return failure;

    // Qt counts a status from 400 on as an error; its errors of the connection itself have the lowest numbers.
    const QNetworkReply::NetworkError error = reply_->error();
    const bool isOnlyStatus = response_.status >= 400 && error > QNetworkReply::UnknownNetworkError;
    if (error == QNetworkReply::NoError || isOnlyStatus)
        return gzip_ && !gzip_->isComplete() ? Failure::CutOff : Failure::None;

    const bool wasAnswered = response_.status != 0 && response_.status / 100 != 3;
    return wasAnswered ? Failure::CutOff : Failure::Unreachable;
}

}
