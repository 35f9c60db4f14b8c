#pragma once

#include <optional>

#include "board/level_text/LevelConfig.h"
#include "game/GameMode.h"

namespace brisklane {

// The level that the player plays next; none past the last one, or with a log line when its text can't be read.
std::optional<LevelConfig> ReadNextLevel(eGameMode mode = eGameMode::MAIN_PROGRESSION);
// The number of that level as the player counts: in the league it is that of the stage.
int NextLevelNumber(eGameMode mode = eGameMode::MAIN_PROGRESSION);
// Tells the player why there is no next level: all are won, or its text is broken.
void ExplainMissingLevel();

// Whether a level may be started: with a life, or while infinite lives run.
bool CanPlayLevel();

// From the level back to the home scenes.
void GotoMetaMainScreen();

}  // namespace brisklane
