/*
 * Runs a small HTTP server on the local address, using the library for parsing and writing but its
 * own sockets and threads. An acceptor thread puts each connection into a pool, where serve() runs
 * one Exchange: the Connection feeds the library bytes, the body is read into the request, and the
 * handler's reply is passed back. The Connection also keeps the raw bytes and can cut or drop the
 * reply. The mutex guards the set of open sockets, which hangUp() uses to end them all.
 */
#include "sampleshop/http/server.h"

#include "sampleshop/state/photos.h"

#include <httplib.h>

namespace sampleshop {

namespace {

constexpr int MostWorkers = 256; // Held replies and a browser's idle connections each occupy one.

// A socket as the library wants it. It remembers what it has received.
class Connection : public httplib::Stream {
public:
    explicit Connection(int socket)
        : socket_(socket)
    {
    }

    // The library refuses an address with a second "?", though a value may hold one. So it gets them escaped.
    QByteArray takeInFirstLine()
    {
        // Ends at the first line break, or when the client closes.
        while (!received_.contains('\n') && receive()) {}
        const QByteArray line = received_.left(received_.indexOf('\n'));
        // Without a "?" this is 0, and the replacement below then changes nothing.
        const qsizetype query = line.indexOf('?') + 1;
        // "/a?b=1?2" reaches the library as "/a?b=1%3F2". This has to happen before the library
        // reads, because it moves the bytes that follow.
        received_.replace(query, line.size() - query, line.mid(query).replace('?', "%3F"));
        // The line as it came, so the request's address keeps its own spelling.
        return line;
    }

    QByteArray body() const { return received_.mid(received_.indexOf("\r\n\r\n") + 4); }
    void cutBodyAfter(std::optional<qsizetype> size) { bodyLeft_ = size; }
    void hangUp() { ::shutdown(socket_, SHUT_RDWR); }

    ssize_t read(char *bytes, size_t size) override
    {
        // Bytes already taken in with the first line are handed out before the socket is asked
        // again. A 0 tells the library that nothing more will come.
        if (readSize_ == received_.size() && !receive())
            return 0;
        const qsizetype count = std::min<qsizetype>(size, received_.size() - readSize_);
        std::copy_n(received_.constData() + readSize_, count, bytes);
        readSize_ += count;
        return count;
    }

    // The library writes the head in one piece.
    ssize_t write(const char *bytes, size_t size) override
    {
        // The first write is the head and goes out whole; later ones use up the allowance. With 10
        // bytes allowed, two writes of 8 send 8 and then 2.
        if (std::exchange(headWritten_, true) && bodyLeft_) {
            size = std::min<qsizetype>(size, *bodyLeft_);
            *bodyLeft_ -= size;
        }
        // The -1 looks like a failed write, which makes the library give up. MSG_NOSIGNAL keeps a
        // client that has left from ending the program with SIGPIPE.
        return size == 0 ? -1 : ::send(socket_, bytes, size, MSG_NOSIGNAL);
    }

    bool is_readable() const override { return true; }
    bool is_writable() const override { return true; }
    void get_remote_ip_and_port(std::string &ip, int &) const override { ip = ShopHost; }
    void get_local_ip_and_port(std::string &ip, int &) const override { ip = ShopHost; }
    socket_t socket() const override { return socket_; }

private:
    bool receive()
    {
        char bytes[16384];
        ssize_t count = 0;
        // A signal may interrupt the call without anything being wrong with the connection.
        do
            count = ::recv(socket_, bytes, sizeof bytes, 0);
        while (count < 0 && errno == EINTR);
        // An error adds nothing and is reported like the end of the stream.
        received_.append(bytes, std::max<ssize_t>(count, 0));
        return count > 0;
    }

    const int socket_;
    QByteArray received_;
    qsizetype readSize_ = 0;
    bool headWritten_ = false;
    // Empty means that the body isn't cut.
    std::optional<qsizetype> bodyLeft_;
};

// One request and its reply.
class Exchange : private httplib::Server {
public:
    Exchange(int socket, const sampleshop::Server::Handlers &handlers)
        : connection_(socket)
        , handlers_(handlers)
    {
        Get(".*", [this](const httplib::Request &in, httplib::Response &out) { respond(in, out); });
        // Handlers without a content reader get no form above 8 KB.
        Post(".*", [this](const httplib::Request &in, httplib::Response &out, const httplib::ContentReader &read) {
            if (in.is_multipart_form_data() ? readMultipart(read) : readForm(read))
                respond(in, out);
            answered_ = true; // A client may give up in the middle of its upload.
        });
    }

    void run()
    {
        // Must come before process_request(), which starts reading from the connection.
        const QByteArray firstLine = connection_.takeInFirstLine();
        // The second word of "GET /a?x=1 HTTP/1.1", or nothing if the line has just one.
        request_.address = QString::fromUtf8(firstLine.split(' ').value(1));
        bool closed = false;
        process_request(connection_, /* close_connection */ true, closed, nullptr);
        // The library turned the request down without calling a handler. A connection that closes
        // without sending anything isn't reported.
        if (!answered_ && !firstLine.isEmpty())
            handlers_.unreadable(QString::fromUtf8(firstLine));
    }

private:
    bool readForm(const httplib::ContentReader &read)
    {
        QByteArray text;
        const bool whole = read([&](const char *bytes, size_t size) {
            text.append(bytes, size);
            return true;
        });
        // The photo's bytes aren't lost: they remain in the request's body.
        if (sampleshop::photoType(text).isNull()) // The client calls a bare photo a form, too.
            request_.form = parseFields(text);
        return whole;
    }

    bool readMultipart(const httplib::ContentReader &read)
    {
        QList<Upload> parts;
        const bool whole = read(
            [&](const httplib::MultipartFormData &part) {
                parts.append({ QString::fromStdString(part.name), QString::fromStdString(part.filename),
                    QString::fromStdString(part.content_type) });
                return true;
            },
            [&](const char *bytes, size_t size) {
                // Content may come in several pieces, which belong to the part announced last.
                parts.last().bytes.append(bytes, size);
                return true;
            });
        for (const Upload &part : parts) {
            // A part without a file name is an ordinary text field, so it joins the form.
            if (part.fileName.isEmpty())
                request_.form.append({ part.name, QString::fromUtf8(part.bytes) });
            else
                request_.files.append(part);
        }
        return whole || connection_.body().endsWith("--"); // The library insists on a line end after the last boundary.
    }

    void completeRequest(const httplib::Request &in)
    {
        request_.method = QString::fromStdString(in.method);
        request_.path = QString::fromStdString(in.path);
        // Everything after the first "?", so in "/a?b=1?2" the value of "b" is "1?2".
        request_.query = parseFields(request_.address.section('?', 1).toUtf8());
        request_.body = connection_.body();
        // Small letters let lookups such as headers["host"] work whatever the client's spelling.
        // Of a repeated header the last value stays.
        for (const auto &[name, value] : in.headers)
            request_.headers[QString::fromStdString(name).toLower()] = QString::fromStdString(value);
    }

    void respond(const httplib::Request &in, httplib::Response &out)
    {
        answered_ = true;
        completeRequest(in);
        const Reply reply = handlers_.answer(request_);
        // The handler has done its work by now. The library writes after this method returns, so
        // its output no longer reaches the client.
        if (reply.hangsUp)
            connection_.hangUp();

        // The library decides on ranges and compression by the request alone.
        auto &asked = const_cast<httplib::Request &>(in);
        // Without ranges the library sends the whole body.
        if (!reply.servesRanges)
            asked.ranges.clear();
        // The cut counts bytes as they are sent, so compression would shift it to another place in
        // the content.
        if (reply.cutAfter)
            asked.headers.erase("Accept-Encoding");
        connection_.cutBodyAfter(reply.cutAfter);

        // The library has already parsed the ranges, so any that are left mean a partial answer.
        out.status = asked.ranges.empty() ? reply.status : 206;
        out.set_content(reply.body.constData(), reply.body.size(), reply.type.toStdString());
        for (const auto &[name, value] : reply.headers.asKeyValueRange())
            out.set_header(name.toStdString(), value.toStdString());
    }

    Connection connection_;
    // The prefix is needed, as plain "Server" means the library's base class in here.
    const sampleshop::Server::Handlers &handlers_;
    sampleshop::Request request_;
    bool answered_ = false;
};

// -1 if somebody listens on that port.
int boundSocket(int port)
{
    const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int on = 1;
    ::setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    ::setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    // Bound to the loopback address, so other machines can't connect.
    const sockaddr_in address { AF_INET, htons(port), { inet_addr(ShopHost) } };
    if (::bind(socket, reinterpret_cast<const sockaddr *>(&address), sizeof address) == 0)
        return socket;
    ::close(socket);
    return -1;
}

int portOf(int socket)
{
    sockaddr_in address {};
    socklen_t size = sizeof address;
    ::getsockname(socket, reinterpret_cast<sockaddr *>(&address), &size);
    // Needed for port 0, where the system picks a free one.
    return ntohs(address.sin_port);
}

void closeSocket(int &socket)
{
    // Resetting to -1 makes a second call harmless.
    if (socket >= 0)
        ::close(std::exchange(socket, -1));
}

}

Server::Server(Handlers handlers)
    : handlers_(std::move(handlers))
{
    // Further connections queue until a worker is free.
    workers_.setMaxThreadCount(MostWorkers);
}

Server::~Server()
{
    // The workers use the handlers, so they must be done before the members go.
    stop();
    closeSocket(reservation_);
}

bool Server::start(int port)
{
    Q_ASSERT(listener_ < 0);
    // The reservation is bound but doesn't listen. It keeps the port ours between stop() and the
    // next start(), so clients find the shop at the same address again.
    if (reservation_ < 0 || port != port_) {
        closeSocket(reservation_);
        reservation_ = boundSocket(port);
        if (reservation_ < 0)
            return false;
        port_ = portOf(reservation_);
    }
    // A second socket can share the port because both set SO_REUSEADDR and neither listens yet.
    listener_ = boundSocket(port_);
    // This also catches a listener that couldn't be bound, as listen() fails on -1.
    if (::listen(listener_, SOMAXCONN) != 0) {
        closeSocket(listener_);
        return false;
    }
    acceptor_ = std::thread(&Server::acceptConnections, this);
    return true;
}

void Server::hangUp()
{
    if (listener_ < 0)
        return;
    ::shutdown(listener_, SHUT_RDWR);
    // The shutdown wakes the acceptor. Joining before the close keeps it from using a descriptor
    // number that may already belong to something else, and means that no connection is added
    // after the loop below.
    acceptor_.join();
    closeSocket(listener_);

    const std::scoped_lock lock(mutex_);
    // Shut down but not closed: each worker closes its own socket once its read or write has
    // failed.
    for (const int socket : std::as_const(connections_))
        ::shutdown(socket, SHUT_RDWR);
}

void Server::stop()
{
    hangUp();
    // No time limit applies, so a handler that still waits holds this up until it returns.
    workers_.waitForDone();
}

void Server::acceptConnections()
{
    for (;;) {
        const int socket = ::accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC);
        // On Linux, accept4() fails this way once the listener has been shut down. Other errors
        // concern a single attempt, so the loop goes on.
        if (socket < 0 && errno == EINVAL)
            return; // Hung up.
        if (socket < 0)
            continue;
        const std::scoped_lock lock(mutex_);
        // Entered before the worker starts, so that serve() finds it to remove.
        connections_.insert(socket);
        workers_.start([this, socket] { serve(socket); });
    }
}

void Server::serve(int socket)
{
    Exchange(socket, handlers_).run();
    // Removal and close share one lock. Otherwise hangUp() could shut down a number that the
    // system has meanwhile given to another socket.
    const std::scoped_lock lock(mutex_);
    connections_.remove(socket);
    ::close(socket);
}

}
