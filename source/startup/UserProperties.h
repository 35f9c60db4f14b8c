#pragma once

namespace brisklane {

// Tells analytics who plays, where they stand and what they own, so that all that follows can be sorted by it. At each
// start, when profile and game data are there.
void SetUserProperties();
// How much they play; known once their session has begun.
void SetPlaytimeProperties();

}  // namespace brisklane
