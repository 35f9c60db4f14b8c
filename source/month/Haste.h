#pragma once

#include <string>
#include <vector>

namespace month {

// A situation at the hub in which the player is about to get a reward.
struct RewardSituation {
    std::string name;
    std::vector<std::string> profile;   // KEY=VALUE
    std::vector<std::string> commands;  // run these to create the situation
    int levels = 0;                     // levels to play first
};
const std::vector<RewardSituation>& RewardSituations();

// Plays a situation twice, once calmly and once with a rush of taps on everything that can be pressed. Both players
// must get the same in the end. Returns the difference, or an empty text.
std::string CompareHaste(const RewardSituation& situation, int seed, bool verbose = false);

}  // namespace month
