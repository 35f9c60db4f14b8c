#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "board/level_text/LevelConfig.h"

namespace brisklane {

// How one game of a level went.
struct PlaytestResult {
    bool ended = false;
    bool won = false;
    // What was left of the limit when the last goal was met.
    int limitLeft = 0;
    int reshuffles = 0;
    int turns = 0;
    // Turns that offered fewer than five swaps.
    int tightTurns = 0;
    int score = 0;
    int stars = 0;
    // As they stood at the end.
    std::vector<TargetData> goals;
};

enum class PlaytestLimit {
    OfLevel,
    // The player goes on until the goals are met or nothing comes for them any more.
    None,
};

// Plays a level text from its first frame through its bonus, in the running world and on driven time. All preferences
// go: each game is a new player's.
PlaytestResult PlayLevel(const std::string& text, int number, std::uint32_t seed,
                         PlaytestLimit limit = PlaytestLimit::OfLevel);

}  // namespace brisklane
