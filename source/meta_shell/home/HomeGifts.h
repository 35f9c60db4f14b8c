#pragma once

namespace brisklane {

// Gives a player who arrives at the hub the reward for an absence of several days, and the infinite lives for certain
// levels. If neither is due, gives the weekly lives. The player owns each gift at once, and sees it when its turn
// comes.
//
// Call this after a level, too: the device may have slept during the level, or the game may have ended right after an
// earlier win.
void InfiniteLivesRewardOnReturning();

}  // namespace brisklane
