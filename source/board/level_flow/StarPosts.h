#pragma once

namespace brisklane {

// Reports the stars of a won level to everything that counts them, such as tournaments and the team chest. Call it
// after adding them to the player's own totals.
void PostStars(int stars, bool inLeague);

}  // namespace brisklane
