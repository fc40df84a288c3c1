/*
 * Takes a request from its entry in the journal to its reply. answer() sends the API's paths to
 * answerApi() and the rest to answerRoute(). Each of these runs its own check() first, and a
 * request refused there gets its refusal without touching the script. What passes goes through
 * withFaults(), which lets a scripted reply take the place of the true one or change it. The
 * checks enter the world only briefly and leave it before the action or route runs.
 */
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
    // Noted before anything can fail, so that a request whose handling throws is in the journal as
    // well.
    journal_.note(request);
    try {
        // This only complains; the request is still answered.
        if (request.isOutside() && carriesToken(request))
            journal_.complain(request, "gives a token of the shop to an outside site");
        const bool isApi = request.path == Path::Api || request.path == Path::Paycenter || request.path == Path::Push;
        return isApi ? answerApi(request) : answerRoute(request);
    } catch (const std::exception &error) {
        journal_.complain(request, QString("the shop failed: ") + error.what());
        return Reply::failure(500);
    }
}

static bool admits(Login login, World &world, const Call &call)
{
    // A login that is needed takes a known caller. An optional one admits everybody, and any other
    // level turns away only a session that has lapsed.
    if (login == Login::Needed)
        return world.caller(call);
    return login == Login::Optional || !world.hasLapsed(call);
}

Reply Reception::answerApi(const Request &request)
{
    const Action *action = findAction(request.action());
    // The action may be null here, and check() allows for it.
    if (const auto refusal = check(request, action)) {
        journal_.complain(request, refusal->reason);
        return Reply::error(refusal->code, refusal->reason);
    }
    return withFaults(request, [&] {
        // Decided inside withFaults(), so that a scripted reply can still answer for an action
        // that does not exist.
        if (!action) {
            journal_.complain(request, "no such action");
            return Reply::refuse("no such action");
        }
        // The login is judged and the action run in one call, on the same state of the world.
        return world_.with([&](World &world) {
            const Call call(request);
            if (!admits(action->login, world, call))
                return Reply::error(Code::LoginNeeded, "请先登录");
            return action->answer(world, call);
        });
    });
}

Reply Reception::answerRoute(const Request &request)
{
    const Route *route = Route::find(request);
    // An address without a route has nothing to be checked against and goes on to the 404 below,
    // which a script may replace.
    if (const auto refusal = route ? check(request, *route) : std::nullopt) {
        journal_.complain(request, refusal->reason);
        return route->signature && route->signature->refused ? route->signature->refused(*refusal)
                                                             : Reply::failure(400);
    }
    return withFaults(request, [&] {
        if (route)
            return route->answer({ request, world_, journal_ });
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
    // Compares with the opposite method, so an action marked as neither Get nor Post takes both.
    // Whatever is not a POST counts as a GET.
    if (action.method == (isPost ? Method::Get : Method::Post))
        return Refusal { Code::Refused, isPost ? "must be a GET" : "must be a POST" };
    if (isPost && request.body.isEmpty())
        return Refusal { Code::Refused, "a POST without a body" };
    return {};
}

static std::optional<Refusal> refusalOfParameters(const Request &request, const Parameters &expected)
{
    const QStringList faults = checkParameters(request, expected);
    return faults.isEmpty() ? std::nullopt : std::optional(Refusal { Code::Refused, faults.join("; ") });
}

// An unknown action has its identity checked, too: a test may have scripted a reply for it.
std::optional<Refusal> Reception::check(const Request &request, const Action *action)
{
    // The order decides which reason is told when several things are wrong: the way, the client,
    // the signature, union_id, and last the parameters.
    if (const auto refusal = action ? checkWay(request, *action) : std::nullopt)
        return refusal;
    if (const auto refusal = checkClient(request))
        return refusal;
    // An action that needs no signature still has it checked once the request carries a time_code.
    if (!action || action->signature == Signature::Needed || request.has("time_code")) {
        // The world's own clock, which a test may have set, not the computer's.
        const Time now = world_.with([](World &world) { return world.now(); });
        if (const auto refusal = checkSignature(request, request.action(), request.value("udid"), now))
            return refusal;
    }
    if (request.path != Path::Push && request.value("union_id").isEmpty())
        return Refusal { Code::Refused, "union_id is missing" };

    return action ? refusalOfParameters(request, identityParameters() + action->parameters) : std::nullopt;
}

std::optional<Refusal> Reception::check(const Request &request, const Route &route)
{
    if (route.site == Site::Outside && !request.isOutside())
        return Refusal { Code::Refused, "belongs to an outside site" };
    // Without a signature to check, this returns the empty refusal, which means that the route may
    // run.
    if (const auto refusal = refusalOfParameters(request, route.parameters); refusal || !route.signature)
        return refusal;
    if (const auto refusal = checkClient(request))
        return refusal;
    const Time now = world_.with([](World &world) { return world.now(); });
    return checkSignature(request, route.signature->action, request.value(route.signature->signer), now);
}

// Anywhere: also in a cookie, or in the address of the page before.
bool Reception::carriesToken(const Request &request)
{
    // Latin-1 turns each byte into one character, so a body that is not text can be searched, too.
    const QString all = request.address + request.headers.values().join(' ') + QString::fromLatin1(request.body);
    const auto isGiven = [&](const auto &session) { return all.contains(session.first); };
    // A token_id counts even if no session has it; elsewhere only the tokens of known sessions are
    // found.
    return !request.value("token_id").isEmpty()
        || world_.with([&](World &world) { return std::ranges::any_of(world.sessions, isGiven); });
}

Reply Reception::withFaults(const Request &request, const std::function<Reply()> &trueReply)
{
    const Script::Effects effects = script_.take(request);
    // With a scripted reply the true one is never made, so the action does not run and changes
    // nothing in the world.
    Reply reply = effects.instead ? *effects.instead : trueReply();
    // Before the changes, so that a fault that alters the reply cannot hide its complaint.
    if (!reply.complaint.isNull())
        journal_.complain(request, reply.complaint);
    for (const auto &change : effects.changes)
        change(reply);
    script_.finish(effects);
    return reply;
}

}
