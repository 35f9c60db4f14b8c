#pragma once

namespace brisklane {

// Gifts for players who return to the hub. They own each gift at once, and see it when its turn comes.

// Gives the reward for an absence of several days, and the infinite lives for certain levels. If nothing is due, gives
// the weekly lives.
void InfiniteLivesRewardOnReturning();
// Like `InfiniteLivesRewardOnReturning`, but for players who return from a won level.
void InfiniteLivesRewardOnLevelCompletion();

}  // namespace brisklane
