/*
 * Checks how many extra moves are offered after a number of lost tries.
 */
#include <gtest/gtest.h>

#include "level_screens/out_of_moves/ContinueOffer.h"

namespace brisklane {

TEST(ContinueOffer, GrowsWithTheLosingStreakUpToALimit) {
    struct Case {
        int moves, least, most, losses, offered;
    };
    // Five moves become 10 at the third loss and 15 at the fourth, where the limit holds. Zero
    // moves stay zero despite a minimum of 2, and two billion losses must not overflow.
    for (const Case& c : {Case{5, 2, 15, 2, 5}, Case{5, 2, 15, 3, 10}, Case{5, 2, 15, 4, 15}, Case{5, 2, 15, 6, 15},
                          Case{5, 2, 3, 3, 3}, Case{0, 2, 15, 9, 0}, Case{5, 0, 15, 2'000'000'000, 15}})
        EXPECT_EQ(MovesAfterLosses(c.moves, c.losses, {c.least, c.most}), c.offered) << c.losses;
}

}  // namespace brisklane
