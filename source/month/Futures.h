#pragma once

#include <string>

namespace month {

// Simulates a player with a past full of mishaps, such as wrong clocks, lost connections, crashes and other accounts.
// Then come three calm weeks. Returns which regular events came too rarely in these weeks, or what stopped the player.
// Empty if all is well.
std::string FindMissingRewards(int seed, bool verbose);

}  // namespace month
