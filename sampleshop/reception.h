#pragma once

#include "sampleshop/checks/identity.h"
#include "sampleshop/checks/journal.h"
#include "sampleshop/http/script.h"
#include "sampleshop/state/guarded_world.h"

namespace sampleshop {

struct Action;
struct Route;

// Leads a request through the checks and the scripted faults to its action or route. Runs on the server's threads.
class Reception {
public:
    Reception(GuardedWorld &world, Journal &journal, Script &script);

    Reply answer(const Request &request);

private:
    Reply answerApi(const Request &request);
    Reply answerRoute(const Request &request);
    std::optional<Refusal> check(const Request &request, const Action *action);
    std::optional<Refusal> check(const Request &request, const Route &route);
    bool carriesToken(const Request &request);
    Reply withFaults(const Request &request, const std::function<Reply()> &trueReply);

    GuardedWorld &world_;
    Journal &journal_;
    Script &script_;
};

}
