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
        std::vector<SpriteRenderer*> pictures;
        level->GameField->CollectInChildren(pictures);
        return static_cast<int>(std::ranges::count_if(
            pictures, [](const SpriteRenderer* picture) { return picture->sprite.Name().starts_with("board/hint_"); }));
    }
    int NudgingPieces() {
        return static_cast<int>(std::ranges::count_if(level->GetItems(), [](const Item* item) {
            return item->look->Object().Get<Animator>()->CurrentState().starts_with("hintMove");
        }));
    }
};

TEST_F(HintsTest, ShowTheMoveAfterAWhileAndGoWithTheNextMove) {
    Play(LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"}));
    level->StartRendering();
    level->ai->StartRoutine_CheckPossibleCombine();
    Run(5.9);
    EXPECT_EQ(BorderParts(), 0);
    Run(0.3);
    // Around three cells in a row: four corners and two edges on each long side.
    EXPECT_EQ(BorderParts(), 8);
    Run(30);
    EXPECT_EQ(BorderParts(), 8);
    EXPECT_EQ(NudgingPieces(), 1) << "for as long as the border stands";
    Swap({2, 2}, {2, 3});
    Settle();
    EXPECT_EQ(BorderParts(), 0);
    EXPECT_EQ(NudgingPieces(), 0);
}

// A machine on the board, or a plane, has given the player something better.
TEST_F(HintsTest, ABetterMoveTakesTheBorderOfTheOneShownBefore) {
    Play(LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"}));
    level->StartRendering();
    level->ai->StartRoutine_CheckPossibleCombine();
    Run(6.2);
    for (int col : {0, 1}) {
        level->GetItem(col, 0)->nextType = ItemsTypes::EXPLOSIVE;
        level->GetItem(col, 0)->ChangeType(false);
    }
    level->cascade->FindMatches();
    Settle();
    Run(6.2);
    // Around two cells.
    EXPECT_EQ(BorderParts(), 6);
}

}  // namespace
}  // namespace brisklane
