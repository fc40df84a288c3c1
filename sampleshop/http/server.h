#pragma once

#include "sampleshop/http/reply.h"
#include "sampleshop/http/request.h"

#include <QSet>
#include <QThreadPool>
#include <mutex>
#include <thread>

namespace sampleshop {

// Listens on 127.0.0.1 and answers one request per connection, each on a thread of its own.
// The HTTP library only reads and writes the messages. The sockets are ours, so that a reply can break off at any byte
// and stopping waits for no idle connection.
class Server {
public:
    struct Handlers {
        std::function<Reply(const Request &)> answer;
        std::function<void(const QString &firstLine)> unreadable;
    };

    explicit Server(Handlers handlers);
    ~Server();

    bool start(int port); // 0 for any free one. False if it is taken.
    void hangUp(); // Closes all connections and refuses new ones. The port stays ours.
    void stop(); // Also waits for the handlers that still run.
    int port() const { return port_; }

private:
    void acceptConnections();
    void serve(int socket);

    const Handlers handlers_;
    int port_ = 0;
    int reservation_ = -1; // Bound but not listening: keeps others off the port between a stop and the next start.
    int listener_ = -1;
    std::thread acceptor_;
    QThreadPool workers_;
    std::mutex mutex_;
    QSet<int> connections_;
};

}
