#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "board/level_text/LevelConfig.h"
#include "playtest/SimulatedPlayer.h"

namespace brisklane {

struct PlaytestResult {
    bool ended = false;
    bool won = false;
    // Moves or seconds that were left when the last goal was met.
    int limitLeft = 0;
    int reshuffles = 0;
    int turns = 0;
    // Turns that offered fewer than five swaps.
    int tightTurns = 0;
    int score = 0;
    int stars = 0;
    // At the end of the game.
    std::vector<TargetData> goals;
};

enum class PlaytestLimit {
    OfLevel,
    // The player continues until the goals are met, or until they make no progress for a long time.
    None,
};

// Plays a level text from its first frame to the end of its bonus phase, in the running world and on manual time.
// Deletes all preferences, so that each game is a new player's. In a timed level, the player thinks for `thinkingTime`
// seconds before each move.
PlaytestResult PlayLevel(const std::string& text, int number, std::uint32_t seed,
                         PlaytestLimit limit = PlaytestLimit::OfLevel,
                         double thinkingTime = SimulatedPlayer::thinkingTime);

}  // namespace brisklane
