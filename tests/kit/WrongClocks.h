#pragma once

#include <chrono>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"

namespace kit {

// Returns how far a clock is off: from minutes to years, ahead or behind.
inline engine::Ticks DrawWrongClock(engine::Random& dice) {
    using std::chrono::days, std::chrono::minutes, std::chrono::hours;
    constexpr minutes most[] = {hours(1), days(1), days(7), days(60), days(1200)};
    const minutes away(dice.Range(1, static_cast<int>(most[dice.Range(0, 5)].count())));
    return dice.Range(0, 2) == 0 ? -away : away;
}

}  // namespace kit
