#pragma once

#include <string>
#include <vector>

namespace month {

// A moment at home in which something is about to be given.
struct RewardStep {
    std::string name;
    std::vector<std::string> profile;   // KEY=VALUE
    std::vector<std::string> commands;  // that lead to the moment
    int levels = 0;                     // to be tried before it
};
const std::vector<RewardStep>& RewardSteps();

// Plays such a moment twice, once after a rush of taps on whatever can be pressed. Whoever is in a hurry must not get
// less or more than others in the end: answers the difference, or nothing.
std::string CompareHaste(const RewardStep& moment, int seed, bool tells = false);

}  // namespace month
