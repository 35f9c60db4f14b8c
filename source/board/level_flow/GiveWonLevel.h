#pragma once

#include "game/profile/Saved.h"

namespace brisklane {

struct WonLevel;

// Everything that a won level brings, in one write: the player moves on and owns its coins, supplies and stars, the
// events have counted it, and those who count stars are told. What the screens do afterwards only shows it.
void GiveWonLevel(const WonLevel& won);

// The level of the main progression that was won last, until home has given what comes with it; 0 for none.
inline Saved<int> LevelToReward{"LevelToReward"};

}  // namespace brisklane
