#pragma once

#include "base/action.h"
#include "core/request/model.h"

// A request can end without a word: the server has refused its signature too often, or its service was cancelled. All
// that shows of it is that its callback is dropped. So a callback holds this, and `then` runs soon after the last
// holder has gone, whether or not it was called.
inline std::shared_ptr<void> whenDropped(std::function<void()> then)
{
    return { new char, [then = std::move(then)](char *token) {
                delete token;
                onMainThread(then);
            } };
}

// What stands in for the reply then.
template <std::derived_from<VLModel> Reply = VLModel>
Reply unansweredReply()
{
    Reply reply;
    reply.hasError = true;
    reply.errorCode = ErrorCode::BadSignature;
    return reply;
}

// For a wait that neither a Loader nor an Asking minds: `done` hears exactly one reply, if need be that one.
template <std::derived_from<VLModel> Reply>
Action<const Reply &> alwaysAnswered(Action<const Reply &> done)
{
    const auto waiting = std::make_shared<Action<const Reply &>>(std::move(done));
    const auto answer = [waiting](const Reply &reply) { std::exchange(*waiting, {})(reply); };
    const auto hope = whenDropped([answer] { answer(unansweredReply<Reply>()); });
    return Action<const Reply &>::unowned([answer, hope](const Reply &reply) { answer(reply); });
}
