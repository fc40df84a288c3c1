#pragma once

#include "core/request/model.h"
#include "kit/waiting/covers.h"
#include "kit/waiting/unanswered.h"

#include <QSet>

namespace ui {
class View;
}

// What a sending is about: a deed, and what that is done to. After a lost answer these are in doubt, on whichever
// screen they are sent again, and nothing else is. So whatever may change between two tries has no place here: a
// quantity, a password, a review's text.
struct Things : QSet<QString> {
    explicit Things(const QString &deed, const QStringList &names = {}); // Without a name, the deed alone counts.
};

// Where a screen's sending differs from the usual.
struct SendingOptions {
    enum class Login {
        SendAgain, // If the shop has forgotten the login, that is asked for, and the same request goes out once more.
        Never, // The shop's wish for a login is a refusal like any other.
    };

    Waiting waiting = Waiting::spinner();

    // After a lost answer: what may have happened, and where one sees it. It must be read, and the next tap is asked
    // whether it shall repeat that.
    QString doubt = "操作可能已经成功，请先确认结果，再决定是否重试。";
    // The same after a success whose screen has gone, if it has cost money. Nothing else is told then.
    QString news = {};
    // A heart, a switch: sending it twice does no harm, so a toast is enough, and nothing is asked.
    bool isHarmlessTwice = false;

    Login login = Login::SendAgain;
    double toastSeconds = 2;

    Action<const VLModel &> refused = {}; // The shop has said no. In place of the toast with its reason.
    Action<> notDone = {}; // Refused, never sent, or the login given up: takes back what was shown ahead.
    Action<> reload = {}; // Nobody knows: shows what the shop now has.
};

// A screen's member for what the customer does and the shop must hear. It goes out once at a time, and ends in one of
// these ways, whether or not the screen is still there:
//
//     done               `done` hears the reply
//     refused            the customer is told why
//     login forgotten    the login comes, and the request goes out again
//     never sent         the customer is told that there is no network
//     answer lost        the customer is told that it may have worked; before the same is repeated, he is asked
//     other customer     nothing, and nobody hears of it
//
//     Sending sending_ { this };
//
//     void Screen::cancelOrder()
//     {
//         sending_.send(
//             Things("cancel order", { id_ }), { this, &Screen::didCancel }, &VLOrderService::cancelOrder, id_);
//     }
//     void Screen::didCancel() { … } // Or didCancel(const VLModel &reply).
class Sending {
    template <class>
    struct Callback;
    template <class Reply>
    struct Callback<Action<const Reply &>> {
        using Record = Reply;
    };
    template <class... Parameters>
    using ReplyTo = typename Callback<
        std::remove_cvref_t<std::tuple_element_t<sizeof...(Parameters) - 1, std::tuple<Parameters...>>>>::Record;

public:
    // Covers lie on the owner's view, or on the owner if it is a view. Any other owner must name a host in setUp().
    template <std::derived_from<Object> Owner>
    explicit Sending(Owner *owner, SendingOptions options = {})
        : owner_(*owner)
        , options_(std::move(options))
    {
    }
    Sending(const Sending &) = delete;
    ~Sending(); // What is under way goes on.

    void setUp(SendingOptions options) { options_ = std::move(options); } // From the next request on.
    void setUp(ui::View &host, SendingOptions options);

    // Asks a service of its own with these arguments. `done` hears only a success; an unowned one also when the screen
    // has gone. False if another is under way, or if the customer is asked first.
    template <class Service, class... Parameters, class... Arguments>
    bool send(const Things &things, std::type_identity_t<Action<const ReplyTo<Parameters...> &>> done,
        void (Service::*request)(Parameters...), const Arguments &...arguments)
    {
        const auto ask = [=](const Action<const ReplyTo<Parameters...> &> &heard) {
            const auto service = std::make_shared<Service>();
            std::invoke(request, *service, arguments..., heard);
            return service;
        };
        return begin(things, transmitting<ReplyTo<Parameters...>>(done, ask));
    }

    // With nothing to name, such as a new password, every request of the kind is about the same.
    template <class Service, class... Parameters, class... Arguments>
    bool send(std::type_identity_t<Action<const ReplyTo<Parameters...> &>> done,
        void (Service::*request)(Parameters...), const Arguments &...arguments)
    {
        const auto kind = QString::fromLatin1(reinterpret_cast<const char *>(&request), sizeof request);
        return send(Things(kind), done, request, arguments...);
    }

    // The same for a request that needs more than that. `ask` gets the callback, runs again after a login, and must not
    // need the screen. What it returns is kept until the answer has come.
    template <class Reply, class Ask>
    bool sendBy(const Things &things, Action<const Reply &> done, Ask ask)
    {
        return begin(things, transmitting<Reply>(done, std::move(ask)));
    }
    template <class Reply, class Ask>
    bool sendBy(Action<const Reply &> done, Ask ask)
    {
        return sendBy<Reply>(Things(typeid(Ask).name()), done, std::move(ask));
    }

    bool isBusy() const { return isResting_ || request_; }
    void rest(); // After a success that must not be repeated, as on a screen that is about to close. Until cancel().
    void leave(); // The screen goes: what is under way goes on without its cover.
    void cancel(); // Ends the waiting, and what is under way is forgotten.

private:
    class Request;
    struct Outbox;

    // One answer, and what brings it to the screen.
    using Hear = std::function<void(const VLModel &reply, const std::function<void()> &deliver)>;
    using Transmit = std::function<std::shared_ptr<void>(const Hear &hear)>;

    template <class Reply, class Ask>
    static Transmit transmitting(const Action<const Reply &> &done, Ask ask)
    {
        return [done, ask = std::move(ask)](const Hear &hear) -> std::shared_ptr<void> {
            const auto heard = [done, hear](const Reply &reply) { hear(reply, [&] { done(reply); }); };
            const auto answered = alwaysAnswered(Action<const Reply &>::unowned(heard));
            if constexpr (std::is_void_v<std::invoke_result_t<const Ask &, decltype(answered)>>) {
                ask(answered);
                return {};
            } else {
                return ask(answered);
            }
        };
    }
    bool begin(const Things &things, const Transmit &transmit);
    void start(const Things &things, const Transmit &transmit);
    ui::View &host() const;

    Object &owner_;
    SendingOptions options_;
    Weak<ui::View> host_;
    Weak<Request> request_;
    ShownCover restingCover_;
    bool isResting_ = false;
};
