#include "engine/core/FixedTime.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"

namespace engine {

RoutineHandle FixedTime::Start(const WeakRefTarget* owner, Routine routine) {
    return Routines::Start(owner, std::move(routine), true);
}

long FixedTime::Now() { return steps; }

// A whole number of steps may be a little more in binary.
long FixedTime::StepsIn(double seconds) {
    constexpr double rounding = 1e-4;
    return std::max(1L, static_cast<long>(std::ceil(seconds / Clock::fixedStep - rounding)));
}

}  // namespace engine
