#pragma once

#include "base/object.h"

#include <functional>

// An object and what it shall do. Does nothing once the object is gone, and keeps it while it runs.
// It may be replaced or destroyed from inside its own call.
template <class... Args>
class Action {
    template <class Callable, class... Before>
    static constexpr bool fits
        = std::invocable<Callable &, Before..., Args...> || std::invocable<Callable &, Before...>;

public:
    Action() = default;

    // An operation of the owner, or a lambda. Either takes all of the arguments or none.
    template <std::derived_from<Object> Owner, class Operation>
        requires(std::is_member_function_pointer_v<Operation> && fits<Operation, Owner *>)
    Action(Owner *owner, Operation operation)
        : owner_(owner)
        , work_(wrap(operation, owner))
    {
    }
    template <std::derived_from<Object> Owner, class Lambda>
        requires(!std::is_member_function_pointer_v<Lambda> && fits<Lambda>)
    Action(Owner *owner, Lambda lambda)
        : owner_(owner)
        , work_(wrap(std::move(lambda)))
    {
    }

    // Captures only Actions and plain data.
    static Action unowned(std::function<void(Args...)> work)
    {
        Action action;
        action.isOwned_ = false;
        if (work)
            action.work_ = std::make_shared<Work>(std::move(work));
        return action;
    }

    // There is somebody to call.
    explicit operator bool() const { return work_ && (!isOwned_ || owner_); }
    bool belongsTo(const Object &owner) const { return owner_.get() == &owner; }

    void operator()(Args... args) const
    {
        if (!*this)
            return;
        const Ref<Object> keepOwner = owner_.get();
        const auto keepWork = work_;
        (*keepWork)(std::forward<Args>(args)...);
    }

private:
    using Work = std::function<void(Args...)>;

    template <class Callable, class... Before>
    static std::shared_ptr<Work> wrap(Callable callable, Before... before)
    {
        return std::make_shared<Work>(
            [callable = std::move(callable), before...]([[maybe_unused]] Args... args) mutable {
                if constexpr (std::invocable<Callable &, Before..., Args...>)
                    std::invoke(callable, before..., std::forward<Args>(args)...);
                else
                    std::invoke(callable, before...);
            });
    }

    Weak<Object> owner_;
    std::shared_ptr<Work> work_;
    bool isOwned_ = true;
};

void after(double seconds, Action<> action); // Waits while a finger drags a scroll view.

// From any thread. Work for a worker captures plain data only: no Ref, no Action, no `this`.
void onMainThread(std::function<void()> work); // In order, and never at once.
void onWorkerThread(std::function<void()> work);
bool isMainThread();

// Runs `work` on a worker, then `done` on the main thread. `done` never leaves that thread, so it may hold Actions.
void onWorkerThread(std::function<void()> work, std::function<void()> done);

// Runs `work` on a worker. `done` stays on the main thread and gets the result there.
template <class Work>
void inBackground(Work work, std::type_identity_t<Action<const std::invoke_result_t<Work> &>> done)
{
    const auto result = std::make_shared<std::invoke_result_t<Work>>();
    onWorkerThread([work = std::move(work), result]() mutable { *result = work(); }, [done, result] { done(*result); });
}
