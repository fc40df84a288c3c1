#pragma once

#include "sampleshop/http/reply.h"
#include "sampleshop/http/request.h"

#include <condition_variable>
#include <functional>
#include <list>
#include <mutex>

namespace sampleshop {

class Fault;

// The faults that a test has ordered. Those for one target take their turns in the order of ordering.
class Script {
public:
    struct Effects {
        std::optional<Reply> instead; // The action isn't carried out.
        QList<std::function<void(Reply &)>> changes;
        int delay = 0;
        const bool *held = nullptr;
        int *hits = nullptr; // Of the fault; null without one.
    };

    Fault on(const QString &target);
    void clear(); // Also releases what is held.

    Effects take(const Request &request); // Uses up one turn of the first fault that fits.
    void finish(const Effects &effects); // Once the reply is ready: counts the hit, and waits as ordered.
    int countHeld(); // Requests that wait now, and will until their fault is released.
    void setInterrupted(bool interrupted); // While set, nothing waits.

private:
    friend class Fault;

    struct Rule {
        QString target;
        QList<Field> conditions;
        std::optional<Effects> effects; // None while the test is still writing the order.
        bool held = false;
        int turns = 1;
        int used = 0;
        int hits = 0;
    };

    Rule *ruleFor(const Request &request);

    std::mutex mutex_;
    std::condition_variable changed_;
    std::list<Rule> rules_;
    QList<const bool *> waiting_; // What holds each request that waits.
    bool interrupted_ = false;
};

// One order of a test: shop.on("list_cart").error(94).times(2). It hits the next request unless told otherwise.
// A copy means the same order; it is good for as long as the shop is.
class Fault {
public:
    Fault where(const QString &parameter, const QString &value); // Only such requests. Say this first.

    // In place of the true reply.
    Fault error(int code, const QString &message = "");
    Fault body(const QByteArray &bytes, const QString &type = Reply::JsonType);
    Fault status(int status);
    Fault drop(); // The connection closes before the body. So not even a read is tried again.

    // Changes of the reply. A place is a JSON pointer, such as "/list/0/price".
    Fault set(const QString &place, const QByteArray &json);
    Fault remove(const QString &place);
    Fault edit(std::function<void(Json &)> change); // Runs on a thread of the shop, and needs "sampleshop/json.h".
    Fault cut(qsizetype size); // The connection closes after so many bytes of the body.
    Fault hangUp(); // The action is carried out, and the connection closes without a byte.
    Fault ignoreRange();

    // The action is carried out at once, its reply comes later.
    Fault hold();
    Fault delay(int milliseconds);
    void release();

    Fault once() { return times(1); }
    Fault times(int count);
    Fault always();
    void end() { times(0); }

    int hits() const; // By then the shop has carried out the action, and the reply waits or is on its way.

private:
    friend class Script;

    Fault(Script &script, Script::Rule &rule);
    Fault alter(const std::function<void(Script::Rule &)> &alteration);
    Fault add(const std::function<void(Script::Effects &)> &effect);
    Fault instead(const Reply &reply);
    Fault change(const std::function<void(Reply &)> &change);

    Script *script_;
    Script::Rule *rule_;
};

}
