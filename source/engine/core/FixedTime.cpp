#include "engine/core/FixedTime.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"

namespace engine {

RoutineHandle FixedTime::Start(const WeakRefTarget* owner, Routine routine) {
    return Routines::Start(owner, std::move(routine), true);
}

// Subtract a small tolerance before rounding up, because 0.14 / 0.02 is slightly more than 7.
long FixedTime::StepsIn(double seconds) {
    constexpr double rounding = 1e-4;
    return std::max(1L, static_cast<long>(std::ceil(seconds / Clock::fixedStep - rounding)));
}

}  // namespace engine
