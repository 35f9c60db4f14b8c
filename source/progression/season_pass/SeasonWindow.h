#pragma once

#include <string>

#include "engine/core/Clock.h"

namespace brisklane {

// The season that is running at `now`, on the clock of events. Its duration is 30 for the month, 7 for the week from
// Sunday on, or 1 for the day. For any other duration, the id is empty.
struct SeasonWindow {
    std::string id;
    engine::LocalTime end;

    static SeasonWindow At(engine::LocalTime now, int duration);
};

}  // namespace brisklane
