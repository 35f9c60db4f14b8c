/*
 * Checks that a game can be turned into text and back. Restart rebuilds a level from its text with
 * a fixed seed for the rules, so two games that get the same moves can be compared by board and
 * points. The move record is tested with a replay and with short texts. The last test changes a
 * level, saves it, loads the saved text and compares both states.
 */
#include <gmock/gmock.h>

#include "board/features/HiddenObjects.h"
#include "board/features/Partitions.h"
#include "board/features/SpecialItemPrefab.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/level_text/SaveBoard.h"
#include "board/matching/MoveFinder.h"
#include "engine/core/Random.h"
#include "tests/board/LevelTest.h"
#include "tests/board/PlayMove.h"

namespace brisklane {
namespace {

class SavedGamesTest : public LevelTest {
protected:
    // The text is static, so it would outlast this test if it were not cleared.
    ~SavedGamesTest() override { LevelManager::GivenText.clear(); }
    void Restart(const std::string& text) {
        if (level) level->Object().Destroy();
        // Seeded before the level is built, so that random numbers drawn while building repeat as
        // well.
        Random::Rules().Seed(5);
        Play(text);
    }
};

TEST_F(SavedGamesTest, SameMovesProduceTheSameGame) {
    const std::string text = LevelText({"BCDEF", "CDtFB", "AACDE", "BEAEF", "CDEFB"}, "");
    Restart(text);
    for (int move = 0; move < 5; ++move) {
        const auto found = FindMove(level->Board());
        ASSERT_TRUE(found);
        PlayMove(*level, *found);
        Settle();
    }
    // Taken as values now, because Restart destroys the level they come from.
    const std::string moves = level->moves->played.ToText();
    const auto end = std::pair(Shown(), level->score->points);

    Restart(text);
    EXPECT_TRUE(level->moves->played.moves.empty());
    for (const Move& move : MoveSequence::FromText(moves).moves) {
        if (move.type == MoveType::DoubleTap)
            Tap(move.from);
        else
            Swap(move.from, move.to);
        Settle();
    }
    EXPECT_EQ(level->moves->played.ToText(), moves);
    EXPECT_EQ(std::pair(Shown(), level->score->points), end);
}

TEST_F(SavedGamesTest, MovesCanBeWrittenAndReadAgain) {
    const std::string text = "([2,3]-[3,3]);([4,4])";
    const MoveSequence sequence = MoveSequence::FromText(text);
    EXPECT_THAT(sequence.moves, testing::ElementsAre(Move{MoveType::Swap, {2, 3}, {3, 3}},
                                                     Move{.type = MoveType::DoubleTap, .from = {4, 4}}));
    EXPECT_EQ(sequence.ToText(), text);
    EXPECT_TRUE(MoveSequence::FromText("").moves.empty());
    // Empty text is a valid sequence of no moves, but a lone separator is not. The others lack, in
    // turn, round brackets, square brackets, the second cell, the last bracket, a number and any
    // cell.
    for (const char* broken : {"[2,3]", "(2,3)", "([2,3]-)", "([2,3]-[3,3]", "([a,3])", "()", ";"})
        EXPECT_THROW(MoveSequence::FromText(broken), FormatException) << broken;
}

TEST_F(SavedGamesTest, SavedBoardRestoresTheLevel) {
    Restart(
        "DIFFICULTY EASY\nTARGETS DOUBLE_BLOCK:3,INGREDIENT2:1\nSIZE 4/4\nLIMIT 0/30\nCOLOR LIMIT 6\nSTARS 1/2/3\n"
        "Item Gen Cols 99\nPlusNIndices 0,2,0 2,2,1\nHidden Objects [0,2,0] [1,0,0]\n"
        "TotalPartitionSets 1\nPartitionSet 0 2 | [(0,0)-(1,0)] [(1,0)-(2,0)] [(3,2)-(3,1)]\n"
        "10 50 141 00\n17 16 131 10\n20 20 10 10\n10 10 10 10\n"
        "0,1 0,2 8,0 8,0\n8,0 8,0 0,4 0,5\n0,0 0,0 0,2 7,0\n5,1 10,18,1,0 0,0 4,0\n");
    Swap({2, 3}, {2, 2});
    Settle();
    // Hits the wall between columns 0 and 1 once and the next one twice, and leaves the third
    // alone, so that the walls have had different numbers of hits when they are saved.
    for (const int col : {0, 1, 1})
        level->partitions->BreakPartition(level->GetSquare(col, 0), level->GetSquare(col + 1, 0));
    const auto describe = [this] {
        std::vector<std::string> cells;
        for (const Square* square : level->GetSquaresArray()) {
            const Item* item = square->item.Get();
            // A square without an item gives -1 as type and top layer. Colour is compared only for
            // items of type NONE; others give 0.
            cells.push_back(fmt::format("{} {} {} {} {} {}", static_cast<int>(square->Type()), square->Blocks(),
                                        item ? static_cast<int>(item->currentType) : -1,
                                        item && item->currentType == ItemsTypes::NONE ? item->COLOR : 0,
                                        item && item->siInst ? item->siInst->TopLayer() : -1,
                                        item ? item->plusNVal : 0));
        }
        for (const PartitionText& wall : level->partitions->Remaining())
            cells.push_back(fmt::format("{} {}", wall.coords, wall.breakSteps));
        for (const HiddenObjectText& object : level->hiddenObjects->Remaining())
            cells.push_back(fmt::format("{} {} {}", object.at.col, object.at.row, object.prefabIndx));
        return std::tuple(cells, level->Limit, level->goals->GetTargets()[0].left);
    };
    const auto before = describe();
    // The text is complete before Restart destroys the level, and describe reads whichever level
    // is current.
    Restart(SaveBoard(*level));
    EXPECT_EQ(describe(), before);
}

}  // namespace
}  // namespace brisklane
