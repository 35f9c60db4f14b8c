/*
 * Takes calls from several threads into a small ring buffer and runs at most one of them in each
 * Update.
 */
#include "store/adverts/library/AdDispatcher.h"

#include <mutex>

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"
#include "store/adverts/library/ConcurrentRingBuffer.h"

namespace brisklane {

namespace {

constexpr std::size_t capacity = 4;

ConcurrentRingBuffer<std::function<void()>> calls(capacity);
std::mutex enqueuing;  // the buffer knows a single producer

const engine::AtForgetting forget([] {
    for (std::function<void()> call; calls.TryDequeue(call);) continue;
});

}  // namespace

// The lock stays held from the count to the enqueue, so the room found is still there. Without the
// check a full buffer would make its Enqueue spin, keeping the other producers locked out.
void AdDispatcher::Enqueue(std::function<void()> call) {
    const std::lock_guard guard(enqueuing);
    if (calls.Count() >= calls.Capacity())
        throw ConcurrentRingBufferException(
            "AdDispatcher queue is at capacity and can not handle any more enqueues. This should not happen!");
    calls.Enqueue(std::move(call));
}

void AdDispatcher::Update() {
    std::function<void()> call;
    if (calls.TryDequeue(call)) engine::Guarded("answer of an advert", call);
}

}  // namespace brisklane
