#pragma once

#include <functional>
#include <stop_token>

#include "engine/core/Task.h"

namespace brisklane {

// Calls `action` every `seconds` until it's stopped. The first call comes after the first interval. Main thread only.
engine::Task<> RepeatEvery(double seconds, std::function<void()> action, std::stop_token stop);

}  // namespace brisklane
