#pragma once

namespace brisklane {

// Gifts for coming home. Each is the player's at once, and is shown when its turn comes.

// Welcomes players who were away for days, and gives the infinite lives of certain won levels; else the weekly ones.
void InfiniteLivesRewardOnReturning();
// The same after a won level.
void InfiniteLivesRewardOnLevelCompletion();

}  // namespace brisklane
