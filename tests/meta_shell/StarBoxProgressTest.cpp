/*
 * Checks that the progress before a level is derived correctly and leads back to the current one,
 * star by star.
 */
#include <gtest/gtest.h>

#include "meta_shell/home/StarBoxProgress.h"

namespace brisklane {

TEST(StarBoxProgress, AddsTheLevelsStarsToThePreviousProgress) {
    constexpr int boxSize = 20;
    struct Case {
        StarBoxProgress now;
        int levelStars;
        StarBoxProgress before;
    };
    // Second case: 2 boxes and 2 stars are 42 stars; 42 - 3 = 39, or 1 box and 19.
    for (const Case& c : {Case{{5, 1}, 3, {2, 1}}, Case{{2, 2}, 3, {19, 1}}, Case{{0, 1}, 2, {18, 0}}}) {
        StarBoxProgress shown = StarBoxProgress::Before(c.now, c.levelStars, boxSize);
        EXPECT_EQ(shown, c.before);
        for (int star = 0; star < c.levelStars; ++star) shown.AddStar(boxSize);
        EXPECT_EQ(shown, c.now);
    }
}

}  // namespace brisklane
