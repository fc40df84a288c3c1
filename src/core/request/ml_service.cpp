#include "core/request/ml_service.h"

namespace VLMLService {

namespace {

enum class Effect { Changes, Reads };

bool isAnswer(const VLModel &reply)
{
    return !reply.isNetworkFailure() && reply.errorCode != ErrorCode::BadSignature
        && reply.errorCode != ErrorCode::BadTime;
}

class Front : public Object, VLOldService {
public:
    void start(const ServiceCall &call, const Responder &responder, Effect effect = Effect::Changes)
    {
        std::erase_if(waiting_, [](const auto &entry) { return entry.second.expired(); });
        std::weak_ptr<Responder> &entry = waiting_[assembledUrl(call)];
        if (const auto earlier = entry.lock(); earlier && *earlier)
            return;

        const auto held = std::make_shared<Responder>(responder);
        entry = held;
        const Action<const VLModel &> done(this, [held](const VLModel &reply) {
            if (isAnswer(reply))
                std::exchange(*held, {})(reply.dictOriginalData);
        });
        effect == Effect::Reads ? asynRead(call, done) : asynGet(call, done);
    }

private:
    // By address. The request holds its responder, so that goes however the request ends.
    std::map<QString, std::weak_ptr<Responder>> waiting_;
};

}

void addRequestWithAction(const QString &action, const Params &params, Responder responder)
{
    singleInstance<Front>().start({ action, params }, responder);
}

void addRequest(const QString &url, Responder responder)
{
    singleInstance<Front>().start({ .url = url }, responder);
}

void readWithAction(const QString &action, const Params &params, Responder responder)
{
    singleInstance<Front>().start({ action, params }, responder, Effect::Reads);
}

}
