#include "base/threads.h"

#include "base/action.h"

#include <QCoreApplication>
#include <QThread>
#include <QThreadPool>

#include <deque>
#include <map>
#include <mutex>
#include <sched.h>

namespace {

struct MainQueue {
    std::mutex mutex;
    std::deque<std::function<void()>> work;
    bool isAnnounced = false; // The event loop knows that there is work.
};

MainQueue &mainQueue()
{
    static auto *const queue = new MainQueue;
    return *queue;
}

QThreadPool &workers()
{
    static auto *const pool = [] {
        auto *pool = new QThreadPool;
        pool->setMaxThreadCount(std::max(16, QThread::idealThreadCount())); // Jobs may block on the network.
        pool->setExpiryTimeout(-1); // The first text on a new thread costs 10 ms and more.
        return pool;
    }();
    return *pool;
}

// An ordinary thread that wakes up may take the processor from the one that woke it: in the middle of a frame.
void yieldToTheMainThread()
{
    static constexpr sched_param NoPriority {};
    [[maybe_unused]] static thread_local const int once = sched_setscheduler(0, SCHED_BATCH, &NoPriority);
}

}

bool isMainThread()
{
    return !qApp || QThread::currentThread() == qApp->thread();
}

void onMainThread(std::function<void()> work)
{
    MainQueue &queue = mainQueue();
    const std::scoped_lock lock(queue.mutex);
    queue.work.push_back(std::move(work));
    if (qApp && !std::exchange(queue.isAnnounced, true))
        QMetaObject::invokeMethod(qApp, Threads::deliverToMainThread, Qt::QueuedConnection);
}

void onWorkerThread(std::function<void()> work)
{
    workers().start([work = std::move(work)] {
        yieldToTheMainThread();
        work();
    });
}

void onWorkerThread(std::function<void()> work, std::function<void()> done)
{
    Q_ASSERT(isMainThread());
    static auto *const waiting = new std::map<quint64, std::function<void()>>;
    static quint64 lastTicket = 0;

    const quint64 ticket = ++lastTicket;
    waiting->emplace(ticket, std::move(done));
    onWorkerThread([work = std::move(work), ticket]() mutable {
        std::exchange(work, nullptr)(); // What it captured goes before the main thread takes over.
        onMainThread([ticket] { waiting->extract(ticket).mapped()(); });
    });
}

void Threads::deliverToMainThread()
{
    MainQueue &queue = mainQueue();
    std::unique_lock lock(queue.mutex);
    queue.isAnnounced = false;

    // Work that comes meanwhile waits for the next turn. One at a time, because work may run an event loop of its own.
    for (auto left = queue.work.size(); left > 0 && !queue.work.empty(); --left) {
        auto work = std::move(queue.work.front());
        queue.work.pop_front();
        lock.unlock();
        std::exchange(work, nullptr)();
        lock.lock();
    }
}

void Threads::waitForWorkers()
{
    workers().waitForDone();
}

bool Threads::isBusy()
{
    if (workers().activeThreadCount() > 0)
        return true;
    const std::scoped_lock lock(mainQueue().mutex);
    return !mainQueue().work.empty();
}
