/*
 * Moves the progress of the gift box back by a level or forward by a star.
 */
#include "meta_shell/home/StarBoxProgress.h"

namespace brisklane {

// With boxes of 10, 2 stars and 3 boxes before a level of 5 stars were 7 stars and 2 boxes. Only
// one box can be taken back, so `levelStars` must not exceed `boxSize`.
StarBoxProgress StarBoxProgress::Before(StarBoxProgress now, int levelStars, int boxSize) {
    if (now.stars >= levelStars) return {now.stars - levelStars, now.boxes};
    return {boxSize + now.stars - levelStars, now.boxes - 1};
}

void StarBoxProgress::AddStar(int boxSize) {
    if (++stars < boxSize) return;
    stars = 0;
    ++boxes;
}

}  // namespace brisklane
