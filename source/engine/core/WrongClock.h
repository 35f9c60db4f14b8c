// A device's clock is wrong for a while: when it is new, after a flat battery, or because a child wants lives.
#pragma once

#include <string>
#include <string_view>

#include "engine/core/Clock.h"

namespace engine {

// Whatever was begun, asked for or joined later than now was written by such a clock. It is begun anew.
inline bool NeverWas(Moment happened) { return happened > Clock::UtcNow(); }

// A mark of how the clock stands now. Kept beside saved moments, it lets SetSince tell later how far off they are by
// then.
std::string ClockMark();
// How far somebody has set the clock since the mark was made, also while the game was closed: the uptime knows. None
// when the device was started meanwhile, or for what is no mark.
Ticks SetSince(std::string_view mark);

}  // namespace engine
