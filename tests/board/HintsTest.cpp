/*
 * Checks when the hint for a possible move appears, how long it stays and what replaces it. The
 * tests start the hint routine by hand, let time pass, and then count border sprites and nudging
 * pieces.
 */
#include <gtest/gtest.h>

#include "board/hints/AI.h"
#include "board/pieces/PieceLook.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

class HintsTest : public LevelTest {
protected:
    int BorderParts() {
        std::vector<SpriteRenderer*> images;
        level->GameField->CollectInChildren(images);
        return static_cast<int>(std::ranges::count_if(
            images, [](const SpriteRenderer* image) { return image->sprite.Name().starts_with("board/hint_"); }));
    }
    int NudgingPieces() {
        return static_cast<int>(std::ranges::count_if(level->GetItems(), [](const Item* item) {
            return item->look->Object().Get<Animator>()->CurrentState().starts_with("hintMove");
        }));
    }
};

TEST_F(HintsTest, HintAppearsAfterAWhileAndDisappearsWithTheNextMove) {
    Play(LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"}));
    level->StartRendering();
    level->ai->StartRoutine_CheckPossibleCombine();
    // Looks shortly before and shortly after six seconds, so the delay has to lie between 5.9 and
    // 6.2.
    Run(5.9);
    EXPECT_EQ(BorderParts(), 0);
    Run(0.3);
    // A border around three cells in a row has four corners, and two straight parts on each long side.
    EXPECT_EQ(BorderParts(), 8);
    Run(30);
    EXPECT_EQ(BorderParts(), 8);
    // Only one piece nudges, even though the border surrounds three cells.
    EXPECT_EQ(NudgingPieces(), 1) << "the piece must move as long as the border is visible";
    Swap({2, 2}, {2, 3});
    Settle();
    EXPECT_EQ(BorderParts(), 0);
    EXPECT_EQ(NudgingPieces(), 0);
}

// The new power-ups appear as if a plane had dropped them.
TEST_F(HintsTest, HintForABetterMoveReplacesTheOldOne) {
    Play(LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"}));
    level->StartRendering();
    level->ai->StartRoutine_CheckPossibleCombine();
    Run(6.2);
    for (int col : {0, 1}) {
        // Two neighbouring power-ups in the top row offer a better move than the match of three.
        // The border shrinks to two cells: four corners and one straight part on each long side,
        // which makes 6.
        level->GetItem(col, 0)->nextType = ItemsTypes::EXPLOSIVE;
        level->GetItem(col, 0)->ChangeType(false);
    }
    level->cascade->FindMatches();
    Settle();
    Run(6.2);
    EXPECT_EQ(BorderParts(), 6);  // around two cells
}

}  // namespace
}  // namespace brisklane
