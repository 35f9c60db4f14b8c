#pragma once

#include "game/profile/SavedList.h"

namespace brisklane {

struct WonLevel;

// Saves everything that a won level brings, in one transaction: the next level, coins, supplies, stars and the progress
// in events. Also reports the stars to everything that counts them. Screens only show the result afterwards.
void SaveWonLevel(const WonLevel& won);

// Won levels of the main progression for which the hub still has to give rewards.
inline SavedList LevelsToReward{"LevelToReward"};

}  // namespace brisklane
