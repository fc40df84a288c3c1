#include "base/program.h"

#include "base/threads.h"

#include <malloc.h>
#include <map>
#include <mutex>

namespace Program {

static std::mutex mutex;
static auto &steps()
{
    static auto *const steps = new std::multimap<Stage, std::function<void()>>;
    return *steps;
}

void keepFreedMemory()
{
    mallopt(M_MMAP_THRESHOLD, 16 << 20);
    mallopt(M_TRIM_THRESHOLD, 48 << 20);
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
