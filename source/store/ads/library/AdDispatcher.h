#pragma once

#include <functional>

#include "engine/core/Exception.h"

namespace brisklane {

struct ConcurrentRingBufferException : engine::Exception {
    using Exception::Exception;
};

// A queue of ad callbacks for the whole process. Calls one of them at the start of each frame, on the main thread.
class AdDispatcher {
public:
    // Can be called from any thread. If four calls are already waiting, drops the call and throws
    // `ConcurrentRingBufferException`.
    static void Enqueue(std::function<void()> call);
};

}  // namespace brisklane
