/*
 * Spreads a loop over the calling thread and helper threads that sleep between loops. Run
 * publishes the job under the lock, wakes the helpers, works along, and returns only when no
 * helper is working any more, so a plain pointer to the job is enough. The threads draw indices
 * from a shared atomic counter, so faster ones take more.
 */
#include "engine/core/WorkerPool.h"

#include <atomic>
#include <condition_variable>
#include <cstdlib>
#include <exception>
#include <mutex>
#include <sched.h>
#include <thread>
#include <utility>

#include "engine/core/BackgroundThreads.h"

namespace engine {
namespace {

using Job = std::function<void(std::size_t)>;

// Returns how many processors this process may use, which `taskset` can limit.
unsigned CountProcessors() {
    cpu_set_t usable;
    if (sched_getaffinity(0, sizeof(usable), &usable) != 0) return std::thread::hardware_concurrency();
    return static_cast<unsigned>(CPU_COUNT(&usable));
}

class Team {
public:
    Team() {
        const unsigned processors = CountProcessors();
        const auto help = [this](std::stop_token stop) { Help(stop); };
        // Counts from 1 because the calling thread works, too: 8 processors give 7 helpers. If a
        // thread can't be started, the loops run with fewer.
        for (unsigned other = 1; other < processors; ++other)
            if (!BackgroundThreads::Begin(BackgroundThreads::Workers, help)) break;
    }

    void Run(std::size_t count, const Job& wanted) {
        {
            const std::lock_guard lock(guard);
            job = &wanted;
            end = count;
            next = 0;
            ++round;
            isOpen = true;
        }
        begun.notify_all();
        Work();
        std::unique_lock lock(guard);
        isOpen = false;  // threads that wake up later have nothing to do
        ended.wait(lock, [this] { return working == 0; });
        if (const auto thrown = std::exchange(failure, nullptr)) std::rethrow_exception(thrown);
    }

    std::mutex inUse;

private:
    void Help(const std::stop_token& stop) {
        std::uint64_t last = 0;
        std::unique_lock lock(guard);
        // Comparing the rounds keeps a helper from joining the same loop twice.
        while (begun.wait(lock, stop, [&] { return isOpen && round != last; })) {
            last = round;
            // Counted before the lock is released, so Run either waits for this helper or has
            // closed the round before it could join.
            ++working;
            lock.unlock();
            Work();
            lock.lock();
            if (--working == 0) ended.notify_one();
        }
    }

    void Work() {
        try {
            for (std::size_t index = next++; index < end; index = next++) (*job)(index);
        } catch (...) {
            // Leaves no further indices to draw. Other threads still finish the one they hold.
            next = end;
            const std::lock_guard lock(guard);
            if (!failure) failure = std::current_exception();
        }
    }

    std::mutex guard;
    std::condition_variable_any begun;
    std::condition_variable ended;
    const Job* job = nullptr;
    std::size_t end = 0;
    std::atomic<std::size_t> next = 0;
    std::uint64_t round = 0;
    bool isOpen = false;
    int working = 0;  // without the calling thread
    std::exception_ptr failure;
};

}  // namespace

void WorkerPool::ParallelFor(std::size_t count, const Job& job) {
    static Team& team = *new Team;  // never destroyed: used until the process exits
    // The lock lasts until Run has returned.
    if (const std::unique_lock free(team.inUse, std::try_to_lock); free) return team.Run(count, job);
    for (std::size_t index = 0; index < count; ++index) job(index);
}

}  // namespace engine
