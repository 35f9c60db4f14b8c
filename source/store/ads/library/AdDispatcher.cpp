/*
 * Queues callbacks under a lock and runs them from the game's frame loop, at most one per frame
 * and in the order they came.
 */
#include "store/ads/library/AdDispatcher.h"

#include <deque>
#include <mutex>

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"
#include "engine/scene/World.h"

namespace brisklane {

namespace {

constexpr std::size_t capacity = 4;

std::mutex lock;
std::deque<std::function<void()>> calls;

const engine::OnProcessReset forget([] {
    const std::lock_guard guard(lock);
    calls.clear();
});

void CallNext() {
    // The call is moved out and run after the lock is released. Otherwise a callback that enqueues
    // another would lock the same mutex again.
    std::function<void()> call;
    {
        const std::lock_guard guard(lock);
        if (calls.empty()) return;
        call = std::move(calls.front());
        calls.pop_front();
    }
    engine::CatchAndLog("ad callback", call);
}

const bool callsEachFrame = (engine::World::OnFrameStep(engine::FrameStep::Notices, CallNext), true);

}  // namespace

void AdDispatcher::Enqueue(std::function<void()> call) {
    const std::lock_guard guard(lock);
    // With four calls waiting, a fifth throws and isn't queued.
    if (calls.size() >= capacity)
        throw ConcurrentRingBufferException(
            "AdDispatcher queue is at capacity and can not handle any more enqueues. This should not happen!");
    calls.push_back(std::move(call));
}

}  // namespace brisklane
