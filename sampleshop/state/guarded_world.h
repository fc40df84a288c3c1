#pragma once

#include "sampleshop/state/world.h"

#include <mutex>
#include <optional>

namespace sampleshop {

// The only way to the world: one thread at a time. It is made on first use, so that the shop starts at once.
class GuardedWorld {
public:
    template <typename Work>
    auto with(Work work)
    {
        const std::scoped_lock lock(mutex_);
        World &world = world_ ? *world_ : world_.emplace();
        keepPace(world); // Nobody can tell that orders move only when somebody looks.
        answerDueQuestions(world);
        return work(world);
    }

private:
    std::mutex mutex_;
    std::optional<World> world_;
};

}
