#pragma once

#include "game/profile/SavedList.h"

namespace brisklane {

struct WonLevel;

// Everything that a won level brings, in one write: the player moves on and owns its coins, supplies and stars, the
// events have counted it, and those who count stars are told. What the screens do afterwards only shows it.
void GiveWonLevel(const WonLevel& won);

// The levels of the main progression that were won, until home has given what comes with them.
inline SavedList LevelsToReward{"LevelToReward"};

}  // namespace brisklane
