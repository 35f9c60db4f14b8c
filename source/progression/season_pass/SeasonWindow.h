#pragma once

#include <string>

#include "engine/core/Clock.h"

namespace brisklane {

// A season that runs at `now` on the clock of events: its month, its week from Sunday on, or its day, for a duration of
// 30, 7 or 1. None for any other: its id is empty.
struct SeasonWindow {
    std::string id;
    engine::LocalMoment end;

    static SeasonWindow At(engine::LocalMoment now, int duration);
};

}  // namespace brisklane
