/*
 * Checks how propellers choose a target, keep to it in flight and hit it. The first test calls
 * ChooseForBlast on a bare board. The others play small hand-drawn levels, launch propellers
 * directly or by a swap or tap, and run frames until the Work::Propeller activity ends. A hit
 * shows in the goal's remaining count or in a weak reference to a piece that becomes empty.
 */
#include <boost/describe/enum_to_string.hpp>
#include <gtest/gtest.h>

#include "board/goals/Goals.h"
#include "board/hits/Hits.h"
#include "board/propellers/Propeller.h"
#include "board/propellers/PropellerManager.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

TEST(PropellerTargets, CarriedPowerupFliesWhereItHitsMostTargets) {
    const BoardData board(9, 9);
    const auto at = [&](int col, int row) { return board.At(col, row); };
    // Four candidates are in row 6, and five are around cell 6,2.
    const std::vector<Cell> candidates = {at(1, 0), at(1, 3), at(3, 6), at(4, 6), at(5, 6), at(8, 6),
                                          at(6, 2), at(6, 1), at(6, 3), at(5, 2), at(7, 2)};
    // Nineteen seeds, so that a right choice can't be the luck of one roll.
    for (int seed = 1; seed < 20; ++seed) {
        Random random(seed);
        const auto choose = [&](ItemsTypes carried) {
            return board.Place(ChooseForBlast(board, candidates, carried, random));
        };
        // Column 6 holds three candidates, in rows 1 to 3, and no other column has more than two.
        // Row 6 wins in the same way, with four against three in row 2.
        EXPECT_EQ(choose(ItemsTypes::VERTICAL_STRIPPED).col, 6);
        EXPECT_EQ(choose(ItemsTypes::HORIZONTAL_STRIPPED).row, 6);
        // The candidates lie in rows 0 to 3 and in row 6, so this rules out the row that suits the
        // horizontal blast.
        EXPECT_LE(choose(ItemsTypes::EXPLOSIVE).row, 3);
    }
    Random random;
    EXPECT_EQ(ChooseForBlast(board, {}, ItemsTypes::EXPLOSIVE, random), noCell);
}

class PropellersTest : public LevelTest {
protected:
    // Reads only the first goal, so a level has to list the goal that its test watches first.
    int Left() const { return level->goals->GetTargets()[0].left; }
};

TEST_F(PropellersTest, PropellersOfOneMoveChooseDifferentTargets) {
    // There are three X blocks and a goal of 3, so the count reaches 0 only if no two propellers
    // spend their hit on the same block.
    Play(LevelText({"XBCDEFABX", "CDEFABCDE", "EFABCDEFA", "ABCppABCD", "CDEFABCDE", "EFABCDEFA", "ABCDEFABX"},
                   "Item Gen Cols 99\nTARGETS SOLID_BLOCK:3\n"));
    Swap({3, 3}, {4, 3});
    RunUntil([this] { return level->propellers->activePropellers.size() == 3; });
    RunUntil([this] { return !level->activity->Has(Work::Propeller); });
    // The count may still change after the flight has ended, so it gets a wait of its own.
    RunUntil([this] { return Left() == 0; });
}

TEST_F(PropellersTest, PropellerFollowsItsPieceAndChangesItsTargetIfNeeded) {
    Play(LevelText({"ABCDEF", "CDEFAB", "EFABCD", "ABCDEF", "CDEFAX"}, "Item Gen Cols 99\nTARGETS SOLID_BLOCK:1\n"));
    level->propellers->CreatePropeller(nullptr, {});
    const WeakRef<Propeller> propeller = level->propellers->activePropellers.at(0);
    EXPECT_EQ(propeller->TargetSq, level->GetSquare(5, 4));
    // Takes the target away in mid-flight; the propeller then has to pick another square.
    level->hits->DestroyBlock(*level->GetSquare(5, 4), {.byPowerup = true});
    RunUntil([&] { return propeller->TargetSq != level->GetSquare(5, 4); });

    Square& goal = *propeller->TargetSq;
    Item& piece = *goal.item;
    // Another square in the same row: column 0, or column 1 if the target is in column 0 itself.
    Square& other = *level->GetSquare(goal.col == 0 ? 1 : 0, goal.row);
    // `piece` was saved above because this call replaces the item of `goal`.
    goal.SetItem(other.item);
    other.SetItem(&piece);
    RunFrame();
    EXPECT_EQ(propeller->TargetSq, &other);
    const WeakRef<Item> followed(&piece);
    RunUntil([&] { return !followed; });
    EXPECT_FALSE(level->activity->Has(Work::Propeller));
}

TEST_F(PropellersTest, PropellersFlyOnlyToOpenGoals) {
    Play(LevelText({"XBCDX", "CDEFB", "BCDEC"}, "Item Gen Cols 99\nTARGETS SOLID_BLOCK:1,ITEM6:1\n"));
    level->propellers->CreatePropeller(nullptr, {});
    level->cascade->FindMatches();
    Settle();
    // One X is still on the board, but its goal of 1 is met. If the goal were open, the check
    // below would prove nothing.
    ASSERT_EQ(Left(), 0);
    level->propellers->CreatePropeller(nullptr, {});
    // The F at 3,1 is the piece for the goal that is still open.
    EXPECT_EQ(level->propellers->activePropellers.at(0)->TargetSq->cell, level->Board().At(3, 1));
}

TEST_F(PropellersTest, PropellerLandingDuringAFallLeavesNoGap) {
    Play(LevelText({"A#B", "B#C", "C#D", "D#E", "E#A", "A#F", "B#C", "C#D", "D#E"},
                   "Item Gen Cols 99\nTARGETS ITEM6:1\n"));
    level->propellers->CreatePropeller(nullptr, {});
    Run(0.7);
    // Removes seven of the nine pieces in column 0, so the two at the top have seven rows to fall
    // while the propeller is under way.
    for (int row = 2; row < 9; ++row) level->GetItem(0, row)->DestroyImmediate();
    level->cascade->FindMatches();
    Settle();
    // Column 2 loses only its F in row 5. The five pieces above it move down by one, so the empty
    // square must end up in row 0 and not in row 5.
    EXPECT_EQ(level->GetItem(2, 0), nullptr);
    EXPECT_NE(level->GetItem(2, 5), nullptr);
}

TEST_F(PropellersTest, PropellerHitsItsTargetWithoutDelay) {
    const struct {
        const char *goal, *cell, *object;
    } cases[] = {
        {"SOLID_BLOCK:1", "140", ""},
        {"THRIVING:1", "17", ""},
        {"LO_MULTILAYER:1", "10", "Large Obstacles |[7,7,0,0,0]\n"},
        {"DC_01:1", "10", "Item Generators configCSV|[7,7,0,1]\n"},
    };
    for (const auto& [goal, cell, object] : cases) {
        std::string text = LevelText({"ABCDEFABC", "CDEFABCDE", "EFABCDEFA", "ABCDEFABC", "CDEFABCDE", "EFABCDEFA",
                                      "ABCDEFABC", "CDEFABCDE", "EFABCDEFX"},
                                     fmt::format("Item Gen Cols 99\nTARGETS {}\n{}", goal, object));
        // The only X is written as 140. The object cases turn it into a plain 10, as their goal is
        // the object at 7,7.
        text.replace(text.find("140"), 3, cell);
        for (const ItemsTypes carried :
             {ItemsTypes::PROPELLER, ItemsTypes::HORIZONTAL_STRIPPED, ItemsTypes::EXPLOSIVE}) {
            SCOPED_TRACE(fmt::format("{}, carrying {}", goal, boost::describe::enum_to_string(carried, "")));
            Play(text);
            level->propellers->CreatePropeller(level->GetSquare(0, 0), level->GetSquare(0, 0)->Position(), 0, carried);
            RunUntil([this] { return !level->activity->Has(Work::Propeller); });
            // The goal is still open as the flight ends, and must be met within the next half
            // second.
            EXPECT_EQ(Left(), 1);
            Run(0.5);
            EXPECT_EQ(Left(), 0);
            level->Object().Destroy();
            RunFrame();
        }
    }
}

TEST_F(PropellersTest, EarlierBlastDoesNotDelayTheHitOfAPropeller) {
    Play(LevelText({"ABCDEABCD", "hCDEABCDE", "CDEABCDEF"}, "Item Gen Cols 99\nTARGETS ITEM6:1\n"));
    const WeakRef<Item> passed = level->GetItem(8, 2);
    Tap({0, 1});
    Settle();
    // The blast runs along row 1, just above this piece, and must have left it alone.
    ASSERT_TRUE(passed);
    level->propellers->CreatePropeller(nullptr, {});
    RunUntil([this] { return !level->activity->Has(Work::Propeller); });
    Run(0.4);
    EXPECT_FALSE(passed);

    // Let the target fall to where the propeller has taken off.
    level->Object().Destroy();
    Play(LevelText({"FBCDE", "BCDEA", "pDEAB"}, "Item Gen Cols 99\nTARGETS ITEM6:1\n"));
    const WeakRef<Item> fallen = level->GetItem(0, 0);
    Tap({0, 2});
    // The F starts two rows higher, so it gets here only once both the propeller piece and the B
    // between them are gone.
    RunUntil([&] { return level->GetItem(0, 2) == fallen.Get(); });
    ASSERT_TRUE(fallen);
    Settle();
    EXPECT_FALSE(fallen);
}

}  // namespace
}  // namespace brisklane
