#include "base/program.h"

#include "base/threads.h"

#include <map>
#include <mutex>

namespace Program {

static std::mutex mutex;
static auto &steps()
{
    static auto *const steps = new std::multimap<Stage, std::function<void()>>;
    return *steps;
}

void atFinish(Stage stage, std::function<void()> step)
{
    const std::scoped_lock lock(mutex);
    steps().emplace(stage, std::move(step));
}

static std::function<void()> takeNextStep()
{
    const std::scoped_lock lock(mutex);
    return steps().empty() ? nullptr : std::move(steps().extract(steps().begin()).mapped());
}

void finish()
{
    atFinish(Stage::Workers, Threads::waitForWorkers);
    while (const auto step = takeNextStep())
        step();
}

}
