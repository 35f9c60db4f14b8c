#pragma once

namespace brisklane {

// Gifts for coming home. Each is the player's at once, and is shown when its turn comes.

// For a level that was won before the game ended, and for who was away for days; else the weekly one.
void InfiniteLivesRewardOnReturning();
// The same behind a won level; certain levels bring one more.
void InfiniteLivesRewardOnLevelCompletion();

}  // namespace brisklane
