#pragma once

#include <optional>

#include "board/level_text/LevelConfig.h"
#include "game/GameMode.h"

namespace brisklane {

// `nullopt` after the last level, or if the level's text can't be read, which is logged.
std::optional<LevelConfig> ReadNextLevel(eGameMode mode = eGameMode::MAIN_PROGRESSION);
// In the league, this is the number of the stage.
int NextLevelNumber(eGameMode mode = eGameMode::MAIN_PROGRESSION);
bool IsPastLastLevel();
// Tells the player why there is no next level: all levels are won, or the next one can't be read.
void ExplainMissingLevel();

// True if the player has a life or infinite lives.
bool CanPlayLevel();

// Returns from the level to the home scenes, with an ad on the way if one is due.
void GotoMetaMainScreen();

}  // namespace brisklane
