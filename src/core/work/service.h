#pragma once

#include "base/action.h"
#include "base/value.h"

#include <atomic>
#include <map>

class VLService;

// The base of an object that starts services or responds to them. What it has started is asked to stop when it goes,
// unless somebody else responds to that type.
class VLServiceTarget {
private:
    friend class VLService;

    struct Runner {
        ~Runner();

        QString type;
        std::shared_ptr<std::atomic<bool>> wantCancel;
    };

    std::map<QString, std::unique_ptr<Runner>> runners_; // The last start of each type.
};

// An operation of a target that hears of finished services. Unlike Actions, two of them can be compared.
class VLServiceCompletion {
public:
    VLServiceCompletion() = default;
    template <std::derived_from<VLServiceTarget> Target>
    VLServiceCompletion(Target *target, void (Target::*operation)(const VLService &))
        : target_(target)
        , operation_(reinterpret_cast<const char *>(&operation), sizeof operation)
        , action_(target, operation)
    {
    }

    VLServiceTarget *target() const { return target_.get(); } // Null once it has gone.
    void operator()(const VLService &service) const { action_(service); }
    bool operator==(const VLServiceCompletion &other) const
    {
        return target() == other.target() && operation_ == other.operation_;
    }

private:
    Weak<VLServiceTarget> target_;
    QByteArray operation_;
    Action<const VLService &> action_;
};

// A unit of work that may block. Its type, "Class.operation", names the handler that does it.
// Parameters and results travel between threads, so they hold no objects.
class VLService {
public:
    enum class Status { Fine = 0, Failed = 1, Cancelled = 2 };
    using Handler = void (*)(VLService &);

    // Makes a handler known, and gives its type. On any thread.
    static QString typeForClass(const QString &className, const QString &operation, Handler handler);
    static QString classFromServiceType(const QString &type) { return type.section('.', 0, 0); } // Spare.
    static QString selectorFromServiceType(const QString &type) { return type.section('.', -1); } // Spare.

    static VLService startSyncService(const QString &type, const Value &parameters); // On the caller's thread.

    // From the main thread, where `done` hears of the end once. It asks the target's earlier start of that type to
    // stop, unless the type has a responder; that one still reports.
    static void startAsyncService(const QString &type, const Value &parameters, const VLServiceCompletion &done = {});

    // For handlers. A failure, a child's too, leaves them by an exception, and so does a child of a cancelled service.
    VLService startChildService(const QString &type, const Value &parameters);
    [[noreturn]] void failedWithMsg(const QString &message);
    bool wantsCancel() const { return *wantCancel_; }

    QString type;
    Value parameters;
    Value result;
    Status status = Status::Fine;
    QString statusMsg;

private:
    VLService(const QString &type, const Value &parameters);

    void runAsRoot(Status ifCancelled);
    void tryStartService();
    VLService &rootService() { return parentService_ ? parentService_->rootService() : *this; }

    VLService *parentService_ = nullptr; // While it runs.
    std::shared_ptr<std::atomic<bool>> wantCancel_ = std::make_shared<std::atomic<bool>>(); // One for a whole tree.
};

// Hands each finished service to those who respond to its type, whoever has started it. On the main thread.
class VLServiceCenter : public Object {
public:
    static VLServiceCenter &defaultCenter() { return singleInstance<VLServiceCenter>(); }

    void addResponder(const VLServiceCompletion &completion, const QString &type); // For as long as its target lives.
    void removeComplection(const VLServiceCompletion &completion, const QString &type); // Spare.

    // In the type that is asked for, "*" and "?" are wildcards.
    QList<VLServiceCompletion> completionsFor(const QString &type) const;
    void responseForService(const VLService &service);

private:
    struct Responder {
        bool operator==(const Responder &) const = default;

        QString type;
        VLServiceCompletion completion;
    };

    QList<Responder> responders_;
};
