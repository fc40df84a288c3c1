/*
 * Answers HTTP requests from a thread with its own event loop, while the test's thread registers
 * replies and reads back what was asked. Each request is collected until complete, recorded,
 * matched by its path and answered as its Delivery says. One mutex guards the answers, the
 * recorded requests and the connection count, which both threads use.
 */
#include "support/local_server.h"

#include <QEventLoop>
#include <QTcpServer>
#include <QTcpSocket>
#include <QThread>

#include <future>
#include <optional>

static QByteArray pathOf(const LocalServer::Request &request)
{
    return request.target.split('?').first();
}

// None until all of it has arrived.
static std::optional<LocalServer::Request> takeRequest(QTcpSocket &socket)
{
    // Peeking leaves the bytes in the socket, so an incomplete request is read again from its
    // start when more arrives.
    const QByteArray bytes = socket.peek(socket.bytesAvailable());
    constexpr QByteArrayView EndOfHead = "\r\n\r\n";
    const qsizetype headSize = bytes.indexOf(EndOfHead);
    if (headSize < 0)
        return {};

    // Splitting at "\n" leaves a "\r" on each header line, which trimmed() takes off the value.
    QList<QByteArray> lines = bytes.first(headSize).split('\n');
    const QList<QByteArray> words = lines.takeFirst().split(' ');
    LocalServer::Request request { words.value(0), words.value(1) };
    for (const QByteArray &line : lines)
        request.headers.append({ line.left(line.indexOf(':')), line.mid(line.indexOf(':') + 1).trimmed() });

    request.body = bytes.sliced(headSize + EndOfHead.size());
    // Without a Content-Length this compares with 0, so the head alone completes the request.
    if (request.body.size() < request.header("Content-Length").toLongLong())
        return {};
    socket.skip(bytes.size());
    return request;
}

static void send(QTcpSocket &socket, const LocalServer::Reply &reply)
{
    using enum LocalServer::Delivery;
    if (reply.delivery == Never)
        return;
    if (reply.delivery == HungUp)
        return socket.disconnectFromHost();
    // A reply with a header of exactly this name keeps its connection open for further requests.
    const bool staysOpen = std::ranges::count(reply.headers, "Keep-Alive", &LocalServer::Header::name) > 0;
    socket.write(
        "HTTP/1.1 " + QByteArray::number(reply.status) + " Status\r\n" + (staysOpen ? "" : "Connection: close\r\n"));
    // The full length is announced even if half is sent: for 10 bytes cut off, the client is
    // promised 10 and gets 5.
    socket.write(
        "Content-Type: " + reply.type + "\r\nContent-Length: " + QByteArray::number(reply.body.size()) + "\r\n");
    for (const auto &[name, value] : reply.headers)
        socket.write(name + ": " + value + "\r\n");
    socket.write("\r\n" + (reply.delivery == Whole ? reply.body : reply.body.first(reply.body.size() / 2)));
    if (reply.delivery != Stalled && !staysOpen)
        socket.disconnectFromHost();
}

QByteArray LocalServer::Request::header(const QByteArray &name) const
{
    for (const Header &header : headers) {
        if (header.name.compare(name, Qt::CaseInsensitive) == 0)
            return header.value;
    }
    return {};
}

LocalServer::LocalServer()
{
    // Shared with the thread, because set_value may still be finishing there when the constructor
    // returns.
    const auto port = std::make_shared<std::promise<int>>();
    thread_.reset(QThread::create([this, port] {
        QTcpServer server;
        QObject::connect(&server, &QTcpServer::newConnection, [&] {
            while (QTcpSocket *socket = server.nextPendingConnection())
                serve(*socket);
        });
        server.listen(QHostAddress::LocalHost);

        QEventLoop loop;
        // Queued, so the port is handed over only once the loop runs. Until then the constructor
        // waits, and url() has a port from the start.
        QMetaObject::invokeMethod(
            &loop, [&] { port->set_value(server.serverPort()); }, Qt::QueuedConnection);
        loop.exec();
    }));
    auto listening = port->get_future();
    thread_->start();
    port_ = listening.get();
}

LocalServer::~LocalServer()
{
    // The thread must end before the members go, since its handlers use the mutex and the lists.
    thread_->quit();
    thread_->wait();
}

QString LocalServer::url(const QString &target) const
{
    return "http://127.0.0.1:" + QString::number(port_) + target;
}

void LocalServer::on(const QByteArray &path, const Reply &reply)
{
    answer(path, [reply](const Request &) { return reply; });
}

void LocalServer::answer(const QByteArray &path, std::function<Reply(const Request &)> answer)
{
    const std::scoped_lock lock(mutex_);
    answers_[path] = std::move(answer);
}

QList<LocalServer::Request> LocalServer::requests(const QByteArray &path) const
{
    const std::scoped_lock lock(mutex_);
    QList<Request> found = requests_;
    // The query is ignored here: "/page" also finds "/page?x=1".
    found.removeIf([&](const Request &request) { return !path.isEmpty() && pathOf(request) != path; });
    return found;
}

int LocalServer::openConnections() const
{
    const std::scoped_lock lock(mutex_);
    return openConnections_;
}

void LocalServer::serve(QTcpSocket &socket)
{
    const std::scoped_lock lock(mutex_);
    ++openConnections_;
    QObject::connect(&socket, &QTcpSocket::disconnected, [this, &socket] {
        const std::scoped_lock lock(mutex_);
        --openConnections_;
        // The socket is still emitting this signal, so it can't be deleted right away.
        socket.deleteLater();
    });
    QObject::connect(&socket, &QTcpSocket::readyRead, [this, &socket] {
        if (const auto request = takeRequest(socket))
            send(socket, replyTo(*request));
    });
}

LocalServer::Reply LocalServer::replyTo(const Request &request)
{
    std::unique_lock lock(mutex_);
    requests_.append(request);
    const auto answer = answers_.value(pathOf(request));
    // The answer runs unlocked, so it may itself call on() or requests(), which would otherwise
    // deadlock. It is a copy, so replacing it meanwhile does no harm.
    lock.unlock();
    return answer ? answer(request) : Reply { .body = "Not found", .status = 404 };
}
