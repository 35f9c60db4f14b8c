/*
 * Makes one swap that lines up three A's in the third row, lets the columns above fall without
 * refilling them, and checks the resulting board, the remaining moves and the move counter.
 */
#include <gmock/gmock.h>

#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

using testing::ElementsAre;

using MoveCycleTest = LevelTest;

TEST_F(MoveCycleTest, SwapsTwoPiecesAndLetsTheBoardSettle) {
    Play(LevelText({"BCDEF",  //
                    "CDEFB",  //
                    "AACDE",  //
                    "BEAEF"}));
    Swap({2, 2}, {2, 3});
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("   EF",  //
                                     "BCDFB",  //
                                     "CDEDE",  //
                                     "BECEF"));
    EXPECT_EQ(level->Limit, 29);
    EXPECT_EQ(level->moves->moveID, 1);
}

}  // namespace
}  // namespace brisklane
