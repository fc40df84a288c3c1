#include "sampleshop/reception.h"

#include "sampleshop/actions/action.h"
#include "sampleshop/routes.h"

namespace sampleshop {

Reception::Reception(GuardedWorld &world, Journal &journal, Script &script)
    : world_(world)
    , journal_(journal)
    , script_(script)
{
}

Reply Reception::answer(const Request &request)
{
    journal_.note(request);
    try {
        const bool isApi = request.path == Path::Api || request.path == Path::Paycenter || request.path == Path::Push;
        return isApi ? answerApi(request) : answerRoute(request);
    } catch (const std::exception &error) {
        journal_.complain(request, QString("the shop failed: ") + error.what());
        return Reply::failure(500);
    }
}

Reply Reception::answerApi(const Request &request)
{
    const Action *action = findAction(request.action());
    if (const auto refusal = check(request, action)) {
        journal_.complain(request, refusal->reason);
        return Reply::error(refusal->code, refusal->reason);
    }
    return withFaults(request, [&] {
        if (!action) {
            journal_.complain(request, "no such action");
            return Reply::refuse("no such action");
        }
        return world_.with([&](World &world) {
            const Call call(request);
            if (action->login == Login::Needed && !world.caller(call))
                return Reply::error(Code::LoginNeeded, "请先登录");
            return action->answer(world, call);
        });
    });
}

Reply Reception::answerRoute(const Request &request)
{
    return withFaults(request, [&] {
        if (const Route::Answer route = Route::find(request))
            return route({ request, world_, journal_ });
        if (request.path != "/favicon.ico") // Browsers ask for it by themselves.
            journal_.complain(request, "no such address");
        return Reply::failure(404);
    });
}

static std::optional<Refusal> checkWay(const Request &request, const Action &action)
{
    if (!action.paths.contains(request.path))
        return Refusal { Code::Refused, "belongs to " + action.paths.first() };
    const bool isPost = request.method == "POST";
    if (action.method == (isPost ? Method::Get : Method::Post))
        return Refusal { Code::Refused, isPost ? "must be a GET" : "must be a POST" };
    if (isPost && request.body.isEmpty())
        return Refusal { Code::Refused, "a POST without a body" };
    return {};
}

// An unknown action has its identity checked, too: a test may have scripted a reply for it.
std::optional<Refusal> Reception::check(const Request &request, const Action *action)
{
    if (const auto refusal = action ? checkWay(request, *action) : std::nullopt)
        return refusal;
    if (const auto refusal = checkClient(request))
        return refusal;
    if (!action || action->signature == Signature::Needed || request.has("time_code")) {
        const Time now = world_.with([](World &world) { return world.now(); });
        if (const auto refusal = checkSignature(request, request.action(), request.value("udid"), now))
            return refusal;
    }
    if (request.path != Path::Push && request.value("union_id").isEmpty())
        return Refusal { Code::Refused, "union_id is missing" };

    const QStringList faults
        = action ? checkParameters(request, identityParameters() + action->parameters) : QStringList();
    if (!faults.isEmpty())
        return Refusal { Code::Refused, faults.join("; ") };
    return {};
}

Reply Reception::withFaults(const Request &request, const std::function<Reply()> &trueReply)
{
    const Script::Effects effects = script_.take(request);
    Reply reply = effects.instead ? *effects.instead : trueReply();
    for (const auto &change : effects.changes)
        change(reply);
    script_.wait(effects);
    return reply;
}

}
