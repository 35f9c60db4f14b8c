/*
 * Plays levels with ground layers, stones, cages, portals, collectors and a time limit, and checks
 * what a match, a blast or a fall does to them. ObstaclesTest puts chosen cells under a fixed set
 * of pieces and makes the same match in the third row. The LevelTest cases write their own boards.
 * Some of them remove a piece with DestroyItem, which takes no move, and then call FindMatches to
 * set the board in motion.
 */
#include <gmock/gmock.h>

#include "board/goals/Goals.h"
#include "board/hits/Hits.h"
#include "board/interfaces/LevelCharacter.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

using testing::ElementsAre;

// Matches three cells in a row, which also hits the cells below the pieces and next to them.
class ObstaclesTest : public LevelTest {
protected:
    // `cells` describes a board of four rows and three columns. The third row will match.
    void PlayAndMatch(std::string_view cells) {
        std::string text =
            "DIFFICULTY EASY\nTARGETS SCORE:1000000\nSIZE 3/4\nLIMIT 0/30\nCOLOR LIMIT 6\n"
            "STARS 1/2/3\nItem Gen Cols 99\n";
        text += cells;
        // A piece is written as its type and its colour. The 0,0 at the end of the last row is
        // swapped up into the third row, which then has three pieces of colour 0.
        text += "\n0,1 0,2 0,3\n0,4 0,5 0,1\n0,0 0,0 0,2\n0,3 0,4 0,0\n";
        Play(text);
        Swap({2, 3}, {2, 2});
        Settle();
    }
    int Blocks(int col, int row) { return level->GetSquare(col, row)->Blocks(); }
    SquareTypes Type(int col, int row) { return level->GetSquare(col, row)->Type(); }
};

TEST_F(ObstaclesTest, GroundLayersBreakOnlyUnderAMatch) {
    // The match lies over the 20 and the 50 of the third row and takes one layer from each. The 20
    // in the last row is beside the match, not under it, and keeps its layer. Two cells with one
    // layer each remain.
    PlayAndMatch("10 10 10\n10 10 10\n20 50 10\n20 10 10");
    EXPECT_EQ(Type(0, 2), SquareTypes::EMPTY);
    EXPECT_EQ(Type(1, 2), SquareTypes::BLOCK);
    EXPECT_EQ(Blocks(1, 2), 1);
    EXPECT_EQ(Blocks(0, 3), 1);
    EXPECT_EQ(level->goals->TargetBlocks, 2);
}

TEST_F(ObstaclesTest, BrokenLayersCountAtOnceWithoutFlying) {
    std::string text = LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"});
    text.replace(text.find("SCORE:1000000"), 13, "DOUBLE_BLOCK:3");
    // Puts a layer under the first column only, since the pattern includes the line break. The
    // match covers one of these four cells, so the goal goes from 3 to 2.
    for (std::size_t at = text.find("\n10 "); at != std::string::npos; at = text.find("\n10 ", at + 1))
        text.replace(at + 1, 2, "20");
    Play(text);
    Swap({2, 2}, {2, 3});
    RunUntil([this] { return level->GetSquare(0, 2)->Type() == SquareTypes::EMPTY; });
    EXPECT_EQ(level->goals->GetTargets()[0].left, 2);
    EXPECT_FALSE(level->activity->Has(Work::Flight));
}

TEST_F(ObstaclesTest, StonesBreakNextToAMatch) {
    // The first stone is above the match and the second below it. One hit removes 140 but leaves
    // 141 with a layer.
    PlayAndMatch("10 10 10\n140 10 10\n10 10 10\n10 141 10");
    EXPECT_EQ(Type(0, 1), SquareTypes::EMPTY);
    EXPECT_EQ(Blocks(1, 3), 1);
}

TEST_F(ObstaclesTest, CageHoldsItsPieceUntilTheLastLayerIsGone) {
    // Both caged pieces are part of the match. The hit goes to the cage first: 131 keeps one layer
    // and its piece, while 130 is opened.
    PlayAndMatch("10 10 10\n10 10 10\n131 130 10\n10 10 10");
    EXPECT_EQ(Type(0, 2), SquareTypes::WIREBLOCK);
    EXPECT_EQ(Blocks(0, 2), 1);
    ASSERT_TRUE(level->GetItem(0, 2));
    EXPECT_EQ(level->GetItem(0, 2)->COLOR, 0);
    EXPECT_EQ(Type(1, 2), SquareTypes::EMPTY);
}

// Ingredients can't be matched, so only a blast can open their cage.
TEST_F(LevelTest, BlastOpensTheCageOfAnIngredient) {
    Play(
        "DIFFICULTY EASY\nTARGETS SCORE:1000000\nSIZE 3/2\nLIMIT 0/30\nCOLOR LIMIT 6\nSTARS 1/2/3\nItem Gen Cols 99\n"
        "10 10 130\n10 10 10\n2,0 0,1 5,0\n0,2 0,3 0,4\n");
    // The blast clears the top row. It is used up by the cage, so the ingredient itself stays.
    Tap({0, 0});
    Settle();
    EXPECT_EQ(level->GetSquare(2, 0)->Type(), SquareTypes::EMPTY);
    EXPECT_THAT(Shown(), ElementsAre("  i", "CDE"));
}

TEST_F(LevelTest, CagedIngredientLeavesAtTheCollectorOnceItIsFree) {
    Play(
        "DIFFICULTY EASY\nTARGETS SCORE:1000000\nSIZE 2/1\nLIMIT 0/30\nCOLOR LIMIT 6\nSTARS 1/2/3\nItem Gen Cols 99\n"
        "Collectors [0,0]\n130 10\n5,0 6,0\n");
    EXPECT_THAT(Shown(), ElementsAre("ip"));
    level->hits->DestroyItem(*level->GetItem(0, 0));
    level->cascade->FindMatches();
    Settle();
    EXPECT_THAT(Shown(), ElementsAre(" p"));
}

TEST_F(LevelTest, CagedPieceStaysWhenItsMatchFormsAPowerup) {
    Play(
        "DIFFICULTY EASY\nTARGETS SCORE:1000000\nSIZE 4/2\nLIMIT 0/30\nCOLOR LIMIT 6\nSTARS 1/2/3\nItem Gen Cols 99\n"
        "130 10 10 10\n10 10 10 10\n0,0 0,0 0,1 0,0\n0,2 0,3 0,0 0,4\n");
    // The dragged piece completes four in the top row, so the power-up forms in its cell, (2,0).
    // The caged piece in cell (0,0) isn't used up.
    Swap({2, 1}, {2, 0});
    Settle();
    ASSERT_EQ(level->GetItem(2, 0)->currentType, ItemsTypes::VERTICAL_STRIPPED);
    EXPECT_TRUE(level->GetItem(0, 0));
}

TEST_F(LevelTest, PieceFallsOnlyThroughItsPortal) {
    Play(LevelText({"AB", "#C", "AC", "Dp"}, "Item Gen Cols 99\nPortals [(0,0)-(0,2)-false]\n"));
    EXPECT_THAT(Shown(), ElementsAre("AB", "#C", "AC", "Dp"));
    level->StartRendering();
    // The A in (0,2) goes and the A from (0,0) takes its place through the portal, past the cell
    // marked #. The third row therefore looks the same as before.
    level->hits->DestroyItem(*level->GetItem(0, 2));
    level->cascade->FindMatches();
    Settle();
    EXPECT_THAT(Shown(), ElementsAre(" B", "#C", "AC", "Dp"));
    EXPECT_EQ(level->GetItem(0, 2)->Object().Scale(), (Vec2{1, 1})) << "portals shrink a piece only while it passes";
}

TEST_F(LevelTest, IngredientLeavesAtTheCollector) {
    Play(LevelText({"iB", "Ap"}, "Item Gen Cols 99\nCollectors [0,1]\n"));
    level->hits->DestroyItem(*level->GetItem(0, 1));
    level->cascade->FindMatches();
    Settle();
    // The ingredient falls onto the collector and leaves, and then the B slides down diagonally
    // into the free cell.
    EXPECT_THAT(Shown(), ElementsAre("  ", "Bp"));
}

// Keeps the last state the level asked for, so that a test can read it.
struct Gardener : LevelCharacter {
    Gardener() { Register(); }
    float SetState(CharacterState wanted) override {
        state = wanted;
        return 0;
    }
    CharacterState state = CharacterState::Idle;
};

TEST_F(LevelTest, TimedLevelStartsWithTheFirstMoveAndStopsWhilePaused) {
    const Gardener gardener;
    std::string text = LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"});
    text.replace(text.find("LIMIT 0"), 7, "LIMIT 1");
    Play(text);
    Run(3);
    EXPECT_EQ(level->Limit, 30);
    Swap({2, 2}, {2, 3});
    Run(5);
    const int left = level->Limit;
    EXPECT_NEAR(left, 25, 1);
    level->SetGameStatus(GameState::Pause);
    Run(5);
    EXPECT_EQ(level->Limit, left);
    level->SetGameStatus(GameState::Playing);
    // Longer than the 25 seconds or so that are left, so the time runs out.
    Run(40);
    EXPECT_EQ(level->Limit, 0);
    EXPECT_EQ(level->gameStatus(), GameState::PreFailed);
    EXPECT_EQ(gardener.state, CharacterState::LoseReaction);
}

}  // namespace
}  // namespace brisklane
