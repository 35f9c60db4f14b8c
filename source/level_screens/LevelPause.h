#pragma once

#include <memory>

namespace brisklane {

// Keeps a level paused until the last copy is destroyed. Everything that covers the board keeps a copy, so the level
// never continues behind a popup, and never stays paused without one.
using LevelPause = std::shared_ptr<const struct Standstill>;

// Returns `nullptr` if no level is running.
LevelPause PauseLevel();

// Gives up the level, and offers another try. The level doesn't continue when its pause ends.
void LeaveLevel();

}  // namespace brisklane
