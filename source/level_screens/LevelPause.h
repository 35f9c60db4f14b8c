#pragma once

#include <memory>

namespace brisklane {

// Keeps a level paused until the last copy is destroyed. Everything that covers the board keeps a copy, so the level
// never continues behind a popup, and never stays paused without one.
using LevelPause = std::shared_ptr<const struct PausedLevel>;

// `nullptr` if there is nothing to pause, for example because the level is over or its pieces are being shuffled.
LevelPause PauseLevel();

// Gives up the level, and offers another try. The level doesn't continue when its pause ends.
void LeaveLevel();

}  // namespace brisklane
