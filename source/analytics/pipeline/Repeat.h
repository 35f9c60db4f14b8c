#pragma once

#include <functional>
#include <stop_token>

#include "engine/core/Task.h"

namespace brisklane {

// Calls `action` every `seconds`, the first time after one such pause. Ends when it is stopped. Main thread.
engine::Task<> RepeatEvery(double seconds, std::function<void()> action, std::stop_token stop);

}  // namespace brisklane
