#pragma once

#include <functional>

#include "engine/core/Exception.h"

namespace brisklane {

struct ConcurrentRingBufferException : engine::Exception {
    using Exception::Exception;
};

// Calls those who wait for an advert: on the main thread, in a later frame than what they are told, one in each frame.
// There is one queue for the whole process.
class AdDispatcher {
public:
    // From any thread. Throws a ConcurrentRingBufferException, and drops the call, while four are waiting.
    static void Enqueue(std::function<void()> call);
    // Once a frame.
    static void Update();
};

}  // namespace brisklane
