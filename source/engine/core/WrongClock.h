// Handles devices whose clock is wrong for a while, because they are new, the battery was flat, or a child wants more
// lives.
#pragma once

#include <string>
#include <string_view>

#include "engine/core/Clock.h"

namespace engine {

// True if a saved time is in the future, because the clock was wrong when it was saved. In that case, start over with
// the current time.
inline bool IsInFuture(UtcTime happened) { return happened > Clock::UtcNow(); }

// Save this text together with times, so that ClockChangeSince can later tell by how much they are off.
std::string ClockMark();
// Returns how far the clock has been moved forward (or back, if negative) since the mark was made, even while the game
// was closed. Returns 0 for less than 30 seconds, if the device has been restarted since, or if the mark is invalid.
Ticks ClockChangeSince(std::string_view mark);

}  // namespace engine
