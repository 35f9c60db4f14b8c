#pragma once

#include <optional>

#include "engine/core/Clock.h"

namespace brisklane {

// Measures how long the player was away, even if the device's clock has been changed in the meantime. Keeps the longest
// absence until the home screen has welcomed the player.
class Absence {
public:
    static void Begin();
    static void End();
    // Returns the longest absence since the last call. If the player has played on another device in the meantime, only
    // the time since then counts. If you reward it, do so in the same SaveTransaction. Then the player gets the reward
    // only once, even if the game is killed.
    static std::optional<engine::Ticks> Take();
};

}  // namespace brisklane
