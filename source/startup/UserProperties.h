#pragma once

namespace brisklane {

// Tells analytics who the player is, how far they have come and what they own, so that later events can be sorted by
// that. Call this at each start, once the profile and the game data are loaded.
void SetUserProperties();
// Tells analytics how much the player plays. Call this once the session has started.
void SetPlaytimeProperties();

}  // namespace brisklane
