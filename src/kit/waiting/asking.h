#pragma once

#include "kit/waiting/covers.h"
#include "kit/waiting/unanswered.h"

// A screen's member for something that the customer does and the server must hear once: while it is under way a second
// one is refused, and its button rests or a cover shows. That ends however the request ends.
//
//     if (const auto done = asking_.begin(*sendButton_, Waiting::resting(), this, &Screen::didSend))
//         service_.post(text, done);
class Asking {
public:
    // The callback for the request; an empty one while another is under way. `done` hears exactly one reply, after the
    // waiting has ended: a failure, if the request has gone unanswered.
    template <class Reply>
    Action<const Reply &> begin(ui::View &host, const Waiting &waiting, Action<const Reply &> done)
    {
        if (isBusy())
            return {};
        request_ = std::make_shared<Request>();
        cover_.show(waiting, host);
        const auto finish = [this, request = std::weak_ptr(request_), done](const Reply &reply) {
            if (request.expired())
                return;
            cancel();
            done(reply);
        };
        const auto hope = whenDropped([finish] { finish(unansweredReply<Reply>()); });
        return Action<const Reply &>::unowned([finish, hope](const Reply &reply) { finish(reply); });
    }
    template <class Owner, class Reply>
    Action<const Reply &> begin(
        ui::View &host, const Waiting &waiting, Owner *owner, void (Owner::*operation)(const Reply &))
    {
        return begin<Reply>(host, waiting, { owner, operation });
    }

    bool isBusy() const { return bool(request_); }

    // After a success that must not be repeated, as on a screen that is about to close. Until cancel().
    void rest(ui::View &host, const Waiting &waiting)
    {
        request_ = std::make_shared<Request>();
        cover_.show(waiting, host);
    }

    // Ends the waiting. The reply is never heard of.
    void cancel()
    {
        request_.reset();
        cover_.end();
    }

private:
    struct Request {};

    std::shared_ptr<Request> request_;
    ShownCover cover_;
};
