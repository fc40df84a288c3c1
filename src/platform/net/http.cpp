/*
 * Carries out HTTP requests on one network thread for callers on other threads. send() and fetch()
 * each draw a ticket and post the request through Network to Traffic, which starts transfers as
 * connections and files come free. A reply to send() goes on to the main thread, where its
 * callback is looked up by ticket; fetch() blocks on a future instead. Taking a callback out of
 * the map settles whether the reply or the dropping of its Pending came first.
 */
#include "net/http.h"

#include "base/program.h"
#include "net/cookie_jar.h"
#include "net/reach.h"
#include "net/transfer.h"

#include <QNetworkAccessManager>
#include <QThread>

#include <atomic>
#include <future>
#include <map>
#include <mutex>

namespace net {
namespace {

// All transfers, and who may go next. Lives on the network thread.
class Traffic : public QObject {
public:
    ~Traffic() override
    {
        // finish() only queues the remove(), so the map doesn't change under this loop.
        for (const auto &[ticket, transfer] : transfers_)
            transfer->finish(Failure::Unreachable); // Workers may be waiting.
    }

    void add(quint64 ticket, const Request &request, const Transfer::Done &done)
    {
        auto transfer = std::make_unique<Transfer>(request, [this, ticket, done](const Response &response) {
            done(response);
            // Queued, because this runs inside the very Transfer that remove() destroys.
            QMetaObject::invokeMethod(
                this, [this, ticket] { remove(ticket); }, Qt::QueuedConnection);
        });
        if (!transfer->url().isValid())
            return transfer->finish(Failure::BadAddress);
        transfers_.emplace(ticket, std::move(transfer));
        startWaiting();
    }

    void remove(quint64 ticket)
    {
        if (transfers_.erase(ticket))
            startWaiting();
    }

private:
    static constexpr int ConnectionsPerHost = 6;

    // Qt would queue them too, but then the time of waiting would count towards a download's time-out.
    void startWaiting()
    {
        // With four running in a lane and three waiting, two start and the third sees a count of
        // 6. Running ones are counted beforehand, since an older ticket may have waited for its
        // file while newer ones started.
        std::map<std::tuple<bool, QString, int>, int> connections;
        QSet<QString> files;
        for (const auto &[ticket, transfer] : transfers_) {
            if (transfer->isRunning())
                ++connections[laneOf(*transfer)];
        }
        for (const auto &[ticket, transfer] : transfers_) {
            const QString &file = transfer->request().saveTo;
            if (transfer->isFinished() || files.contains(file))
                continue;
            // Claimed even if this transfer has to wait, so that a later ticket can't overtake it
            // on the same file.
            if (!file.isEmpty())
                files.insert(file);
            if (!transfer->isRunning() && connections[laneOf(*transfer)]++ < ConnectionsPerHost)
                transfer->start(manager(file.isEmpty() ? dataManager_ : fileManager_));
        }
    }

    static std::tuple<bool, QString, int> laneOf(const Transfer &transfer)
    {
        return { transfer.request().saveTo.isEmpty(), transfer.url().host(), transfer.url().port() };
    }

    static QNetworkAccessManager &manager(std::optional<QNetworkAccessManager> &manager)
    {
        // Made on first use, which is on the network thread: as a mere member it wouldn't move
        // there along with Traffic.
        if (!manager)
            manager.emplace().setCookieJar(newCookieJarHandle());
        return *manager;
    }

    // Each has connections of its own, so pictures never hold up the data.
    std::optional<QNetworkAccessManager> dataManager_;
    std::optional<QNetworkAccessManager> fileManager_;
    // Declared after the managers so that it is destroyed before them: a Transfer still drops its
    // reply then, and the reply belongs to its manager.
    std::map<quint64, std::unique_ptr<Transfer>> transfers_; // Oldest first.
};

// The door to the network thread, for all other threads.
class Network {
public:
    static Network &shared()
    {
        static auto *const network = new Network;
        return *network;
    }

    quint64 newTicket() { return ++lastTicket_; }

    // `done` runs on any thread, perhaps at once.
    void start(quint64 ticket, const Request &request, const Transfer::Done &done)
    {
        // post() fails only after stop(). Answering here keeps fetch() from waiting forever.
        if (reach() == Reach::None || !post([=](Traffic &traffic) { traffic.add(ticket, request, done); }))
            done({ .failure = Failure::NoNetwork, .url = request.url });
    }

    void cancel(quint64 ticket)
    {
        post([ticket](Traffic &traffic) { traffic.remove(ticket); });
    }

private:
    Network()
    {
        thread_.setObjectName("network");
        traffic_->moveToThread(&thread_);
        // Deletes Traffic on its own thread once the event loop has ended, which answers the
        // transfers still open.
        QObject::connect(&thread_, &QThread::finished, traffic_, &QObject::deleteLater);
        thread_.start();
        Program::atFinish(Program::Stage::Network, [this] { stop(); });
    }

    bool post(std::function<void(Traffic &)> work)
    {
        // Held while posting, so that nothing lands behind the quit() of stop(), where it would
        // never run.
        const std::scoped_lock lock(mutex_);
        if (traffic_)
            QMetaObject::invokeMethod(
                traffic_, [work, traffic = traffic_] { work(*traffic); }, Qt::QueuedConnection);
        return traffic_;
    }

    void stop()
    {
        std::unique_lock lock(mutex_);
        // Behind all that was posted, so that no request goes unanswered.
        QMetaObject::invokeMethod(
            std::exchange(traffic_, nullptr), [this] { thread_.quit(); }, Qt::QueuedConnection);
        lock.unlock();
        thread_.wait();
    }

    QThread thread_;
    std::mutex mutex_;
    Traffic *traffic_ = new Traffic; // Null once the program ends.
    std::atomic<quint64> lastTicket_ = 0;
};

// By ticket. Callbacks never leave the main thread.
std::map<quint64, Action<const Response &>> &callbacks()
{
    Q_ASSERT(isMainThread());
    static auto *const callbacks = new std::map<quint64, Action<const Response &>>;
    return *callbacks;
}

}

QByteArray Response::header(const QByteArray &name) const
{
    for (const Header &header : headers) {
        if (header.name.compare(name, Qt::CaseInsensitive) == 0)
            return header.value;
    }
    return {};
}

Pending::Pending(Pending &&other) noexcept
    : ticket_(std::exchange(other.ticket_, 0))
{
}

Pending &Pending::operator=(Pending &&other) noexcept
{
    // With ticket 3 here and 8 in `other`, `old` takes 8, the swap puts 8 here, and `old` cancels
    // 3 as it goes.
    Pending old(std::move(other));
    std::swap(ticket_, old.ticket_);
    return *this;
}

Pending::~Pending()
{
    // After the reply nothing is found, so nothing is cancelled. Ticket 0 stops short of
    // callbacks(), which asserts the main thread.
    if (ticket_ && callbacks().extract(ticket_))
        Network::shared().cancel(ticket_);
}

Pending::operator bool() const
{
    return callbacks().contains(ticket_);
}

Pending send(const Request &request, Action<const Response &> done)
{
    Pending pending;
    const quint64 ticket = pending.ticket_ = Network::shared().newTicket();
    // Must come before start(), which may answer at once.
    callbacks().emplace(ticket, std::move(done));
    Network::shared().start(ticket, request, [ticket](const Response &response) {
        onMainThread([ticket, response] {
            // Taken out before the call, so the callback already finds its Pending false and may
            // replace it without cancelling anything.
            if (const auto callback = callbacks().extract(ticket))
                callback.mapped()(response);
        });
    });
    return pending;
}

int countUnderWay()
{
    return int(callbacks().size());
}

Response fetch(const Request &request)
{
    Q_ASSERT(!isMainThread());
    const auto promise = std::make_shared<std::promise<Response>>();
    auto response = promise->get_future();
    Network &network = Network::shared();
    // No Pending holds this ticket, so no cancel() can silence the transfer and leave get()
    // waiting.
    network.start(network.newTicket(), request, [promise](const Response &response) { promise->set_value(response); });
    return response.get();
}

}
