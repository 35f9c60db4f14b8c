#pragma once

namespace brisklane {

// True if the player has reached the level that unlocks teams. Hide all buttons for teams before that.
bool AreTeamsUnlocked();

}  // namespace brisklane
