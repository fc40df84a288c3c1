/*
 * Runs registered handlers by type, on the caller's thread or on a worker, and reports their end
 * on the main thread. A start looks up its handler and calls it; the handler may start children,
 * which run inside its own call. Failure and cancellation travel as exceptions and become a status
 * in runAsRoot(). The handler table is shared by threads under a mutex, while runners and
 * responders have no lock and belong to the main thread.
 */
#include "core/work/service.h"

#include "base/debug.h"

#include <QHash>
#include <QRegularExpression>

#include <mutex>

namespace {

struct ServiceFailed {};
struct ServiceCancelled {};

struct Handlers {
    std::mutex mutex;
    QHash<QString, VLService::Handler> byType;
};

Handlers &handlers()
{
    // Never deleted, so that a worker still running at exit doesn't find the table destroyed.
    static auto *const all = new Handlers;
    return *all;
}

VLService::Handler handlerOf(const QString &type)
{
    // The lock covers the lookup only. The handler runs without it and may itself register or
    // start others.
    const std::scoped_lock lock(handlers().mutex);
    return handlers().byType.value(type);
}

bool isLike(const QString &text, const QString &pattern)
{
    // Escaping comes first, so that the dot in a type stays a plain dot; then the escaped
    // wildcards are opened again. "A.*" becomes "A\..*" and matches "A.load".
    const QString expression = QRegularExpression::escape(pattern).replace("\\*", ".*").replace("\\?", ".");
    return QRegularExpression(QRegularExpression::anchoredPattern(expression)).match(text).hasMatch();
}

}

// Runs when the target goes or a later start of the same type takes this one's place. It only
// raises a flag shared with the service, which stops where it next looks at it. As it reads the
// responders, it belongs on the main thread.
VLServiceTarget::Runner::~Runner()
{
    if (VLServiceCenter::defaultCenter().completionsFor(type).isEmpty())
        *wantCancel = true;
}

VLService::VLService(const QString &type, const Value &parameters)
    : type(type)
    , parameters(parameters)
{
}

QString VLService::typeForClass(const QString &className, const QString &operation, Handler handler)
{
    const QString type = className + '.' + operation;
    const std::scoped_lock lock(handlers().mutex);
    handlers().byType.insert(type, handler);
    return type;
}

VLService VLService::startSyncService(const QString &type, const Value &parameters)
{
    VLService service(type, parameters);
    service.runAsRoot(Status::Failed);
    onMainThread([service] { VLServiceCenter::defaultCenter().responseForService(service); });
    return service;
}

void VLService::startAsyncService(const QString &type, const Value &parameters, const VLServiceCompletion &done)
{
    const auto service = std::make_shared<VLService>(VLService(type, parameters));
    // Without a target no runner is kept, so this start isn't cancelled by a later one. With a
    // target, replacing the old runner destroys it, and its destructor decides whether to stop the
    // earlier service.
    if (VLServiceTarget *const target = done.target())
        target->runners_[type].reset(new VLServiceTarget::Runner { type, service->wantCancel_ });

    onWorkerThread([service] { service->runAsRoot(Status::Cancelled); },
        [service, done] {
            VLServiceCenter &center = VLServiceCenter::defaultCenter();
            // If `done` is also a responder for this type, the centre calls it below; calling it
            // here too would report twice.
            if (!center.completionsFor(service->type).contains(done))
                done(*service);
            center.responseForService(*service);
        });
}

VLService VLService::startChildService(const QString &type, const Value &parameters)
{
    VLService child(type, parameters);
    child.parentService_ = this;
    // One flag for parent and child, so that a single request stops both.
    child.wantCancel_ = wantCancel_;
    child.tryStartService();
    // The child is returned and may outlive its parent, so the link is cut. If the child throws,
    // it is lost with the link.
    child.parentService_ = nullptr;
    return child;
}

void VLService::failedWithMsg(const QString &message)
{
    // The root is what callers receive, so message and status go there. Its result is replaced by
    // that of the service that failed, whatever that holds so far.
    VLService &root = rootService();
    root.statusMsg = message;
    root.status = Status::Failed;
    root.result = result;
    throw ServiceFailed();
}

void VLService::runAsRoot(Status ifCancelled)
{
    try {
        tryStartService();
    } catch (const ServiceCancelled &) {
        status = ifCancelled;
        debugLine(type + ": cancel");
    } catch (...) {
        // Also catches exceptions that handlers raise by other means; for those, statusMsg stays
        // as it was.
        status = Status::Failed;
        debugLine(type + ": failed");
    }
}

void VLService::tryStartService()
{
    // Checked only before a handler begins. A long handler has to ask wantsCancel() itself.
    if (wantsCancel())
        throw ServiceCancelled();
    const Handler handler = handlerOf(type);
    if (!handler)
        failedWithMsg("未知数据格式");
    handler(*this);
}

void VLServiceCenter::addResponder(const VLServiceCompletion &completion, const QString &type)
{
    // Entries of vanished targets are dropped here, at the next registration; until then
    // completionsFor() skips them.
    responders_.removeIf([](const Responder &responder) { return !responder.completion.target(); });
    if (const Responder responder { type, completion }; !responders_.contains(responder))
        responders_.append(responder);
}

void VLServiceCenter::removeComplection(const VLServiceCompletion &completion, const QString &type)
{
    responders_.removeAll(Responder { type, completion });
}

QList<VLServiceCompletion> VLServiceCenter::completionsFor(const QString &type) const
{
    QList<VLServiceCompletion> found;
    for (const Responder &responder : responders_) {
        if (responder.completion.target() && isLike(responder.type, type))
            found.append(responder.completion);
    }
    return found;
}

void VLServiceCenter::responseForService(const VLService &service)
{
    // Works on a list made beforehand, so a responder may add or remove responders while it is
    // being called.
    for (const VLServiceCompletion &completion : completionsFor(service.type))
        completion(service);
}
