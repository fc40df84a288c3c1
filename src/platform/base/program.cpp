#include "base/program.h"

#include "base/threads.h"

#include <cstdint>
#include <cstdlib>
#include <linux/mman.h>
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

static struct {
    void *start;
    size_t size;
} room; // That prepareHeap() makes.

// A fork shares all memory with the child until that runs a program of its own. Large pages that are written to
// meanwhile fall apart, and from then on each frame takes twice the time. The web engine forks when it starts.
static void mendAfterFork()
{
    std::thread([] {
        std::this_thread::sleep_for(std::chrono::seconds(1)); // By then the child has gone its way.
        madvise(room.start, room.size, MADV_COLLAPSE);
    }).detach();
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
    room = { reinterpret_cast<void *>(oldEnd), uintptr_t(sbrk(0)) - oldEnd };
    madvise(room.start, room.size, MADV_HUGEPAGE);

    // The first few screens will use half of it, and shouldn't wait while the system clears it.
    std::thread([] { madvise(room.start, room.size / 2, MADV_POPULATE_WRITE); }).detach();
    pthread_atfork(nullptr, mendAfterFork, nullptr);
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
