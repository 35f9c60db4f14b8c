#pragma once

namespace brisklane {

// Tells analytics who plays, where they stand and what they own, so that all that follows can be sorted by it. At each
// start, when profile and game data are there.
void SetUserProperties();
// Tells it how much the player plays; known once the session has begun.
void SetPlaytimeProperties();

}  // namespace brisklane
