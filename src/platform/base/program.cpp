#include "base/program.h"

#include "base/threads.h"

#include <cstdint>
#include <cstdlib>
#include <malloc.h>
#include <map>
#include <mutex>
#include <sys/mman.h>
#include <thread>
#include <unistd.h>

namespace Program {

static std::mutex mutex;
static auto &steps()
{
    static auto *const steps = new std::multimap<Stage, std::function<void()>>;
    return *steps;
}

void prepareHeap()
{
    constexpr int Room = 128 << 20;
    constexpr int LargestBlock = 16 << 20;
    constexpr int UsualPad = 128 << 10;
    mallopt(M_MMAP_THRESHOLD, LargestBlock);
    mallopt(M_TRIM_THRESHOLD, 2 * Room);

    // One block makes the heap grow by the whole room.
    const auto oldEnd = uintptr_t(sbrk(0)) & -uintptr_t(getpagesize());
    mallopt(M_TOP_PAD, Room);
    void *volatile block = std::malloc(LargestBlock / 2);
    std::free(block);
    mallopt(M_TOP_PAD, UsualPad);
    auto *const room = reinterpret_cast<void *>(oldEnd);
    const size_t size = uintptr_t(sbrk(0)) - oldEnd;
    madvise(room, size, MADV_HUGEPAGE);

    // The first few screens will use half of it, and shouldn't wait while the system clears it.
    std::thread([=] { madvise(room, size / 2, MADV_POPULATE_WRITE); }).detach();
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
