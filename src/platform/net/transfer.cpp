#include "net/transfer.h"

#include "base/debug.h"

#include <QDir>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QUuid>

namespace net {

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
// It has no switch for that, but gives up if the body can't be rewound.
class OnceOnlyBody : public QIODevice {
public:
    explicit OnceOnlyBody(const QByteArray &bytes)
        : bytes_(bytes)
    {
        open(ReadOnly | Unbuffered);
    }

    void allowOneRewind() { mayRewind_ = true; }
    bool reset() override { return std::exchange(mayRewind_, false) && seek(0); }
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
    bool mayRewind_ = false;
};

}

static QNetworkReply *postOnce(QNetworkAccessManager &manager, const QNetworkRequest &head, const QByteArray &bytes)
{
    auto *const body = new OnceOnlyBody(bytes);
    QNetworkReply *const reply = manager.post(head, body);
    body->setParent(reply);
    QObject::connect(reply, &QNetworkReply::metaDataChanged, body, [reply, body] {
        // These two redirects ask for the same body at another address.
        const int status = reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
        if (status == 307 || status == 308)
            body->allowOneRewind();
    });
    return reply;
}

static QNetworkReply *sendThrough(QNetworkAccessManager &manager, const QUrl &url, const Request &request)
{
    QNetworkRequest head(url);
    head.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::NoLessSafeRedirectPolicy);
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

    // Qt follows redirects properly only for the methods that it knows by name.
    if (request.method == "GET")
        return manager.get(head);
    if (request.method == "HEAD")
        return manager.head(head);
    if (!head.hasRawHeader("Content-Type"))
        head.setRawHeader("Content-Type", "application/x-www-form-urlencoded");
    if (request.method == "POST")
        return postOnce(manager, head, body);
    return manager.sendCustomRequest(head, request.method, body);
}

Transfer::Transfer(const Request &request, Done done)
    : request_(request)
    , url_(urlOf(request.url))
    , done_(std::move(done))
    , response_ { .url = request.url }
{
}

Transfer::~Transfer()
{
    close();
}

void Transfer::start(QNetworkAccessManager &manager)
{
    debugLine(QString::fromLatin1(request_.method) + ' ' + url_.host() + url_.path(QUrl::FullyEncoded));
    reply_ = sendThrough(manager, url_, request_);

    silence_.callOnTimeout(this, [this] { finish(Failure::TimedOut); });
    silence_.start(int(std::clamp(request_.timeout * 1000, 1.0, 86'400'000.0)));
    const auto heardSomething = [this] { silence_.start(); };
    connect(reply_, &QNetworkReply::uploadProgress, this, heardSomething);
    connect(reply_, &QNetworkReply::metaDataChanged, this, heardSomething);
    connect(reply_, &QNetworkReply::readyRead, this, heardSomething);

    connect(reply_, &QNetworkReply::readyRead, this, [this] {
        if (const Failure failure = takeBody(); failure != Failure::None)
            finish(failure);
    });
    connect(reply_, &QNetworkReply::finished, this, [this] { finish(outcome()); });
}

void Transfer::finish(Failure failure)
{
    if (isFinished())
        return;
    close();
    response_.failure = failure;
    std::exchange(done_, nullptr)(response_);
}

void Transfer::close()
{
    silence_.stop();
    file_.close();
    if (QNetworkReply *reply = std::exchange(reply_, nullptr)) {
        reply->disconnect(this);
        // Later, because this may run inside one of the reply's signals.
        QMetaObject::invokeMethod(reply, &QNetworkReply::abort, Qt::QueuedConnection);
        reply->deleteLater();
    }
}

void Transfer::readHead()
{
    response_.status = reply_->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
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
    const std::optional<QByteArray> piece = gzip_ ? gzip_->unpack(reply_->readAll()) : reply_->readAll();
    if (!piece)
        return Failure::CutOff;
    if (file_.isOpen())
        return file_.write(*piece) == piece->size() ? Failure::None : Failure::CannotSave;
    response_.body += *piece;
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
