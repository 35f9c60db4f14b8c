#pragma once

namespace brisklane {

// Call this when the player arrives at the hub, from the start of the game or from a level. Updates the icons, opens
// the gifts and news that are due, one after the other, and then clears the level's results.
void OnHomeArrival();

// True if the player has reached a level at which the game asks for a rating, and has neither rated it nor been asked
// too often.
bool CanShowRateApp();

}  // namespace brisklane
