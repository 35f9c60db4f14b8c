#pragma once

namespace brisklane {

// Tells everybody who counts stars what a won level has brought. The player's own totals have grown already.
void PostStars(int stars, bool inLeague);

}  // namespace brisklane
