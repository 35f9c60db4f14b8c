#pragma once

namespace brisklane {

// Call this when the player arrives at the hub, from the start of the game or from a level. Updates the icons, opens
// the gifts and news that are due, one after the other, and then clears the level's results.
void ReturnHome();

// True if the game asks for a rating after the player's current level.
bool CanShowRateApp();

}  // namespace brisklane
