/*
 * Checks objects that cover several cells and release items when hit. PlayWith builds a board of
 * six columns and rows from a generator list and a goal, Hit strikes one cell and waits until the
 * board is at rest, and Left and Covered then show what the hit changed. Most tests look at the
 * first goal and at the number of covered cells. Tests that play several levels destroy each one
 * and run a frame before the next begins.
 */
#include <gmock/gmock.h>

#include "board/boosters/Boosters.h"
#include "board/goals/Goals.h"
#include "board/hits/Hits.h"
#include "board/objects/ItemGeneratorManager.h"
#include "board/propellers/Propeller.h"
#include "board/propellers/PropellerManager.h"
#include "engine/draw/SpriteRenderer.h"
#include "playtest/LevelCheck.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

class ItemGeneratorsTest : public LevelTest {
protected:
    // A generator is written as column, row and two further numbers, with an optional starting
    // stage at the end. The goal text is followed by a line break, so a caller can append more
    // header lines to it, as LastMoveWinsWithAnItemThatIsStillFlying does with its collectors.
    void PlayWith(std::string_view generators, std::string_view goal) {
        Play(LevelText({"ABCDEF", "CDEFAB", "EFABCD", "ABCDEF", "CDEFAB", "EFABCD"},
                       fmt::format("Item Gen Cols 99\nTARGETS {}\nItem Generators configCSV|{}\n", goal, generators)));
    }
    int Left() const { return level->goals->GetTargets()[0].left; }
    int Covered() const {
        return static_cast<int>(std::ranges::count_if(
            level->GetSquaresArray(), [](const Square* square) { return IsItemGenerator(square->Type()); }));
    }
    void Hit(Coord at, bool byPowerup = false) {
        level->hits->DestroyBlock(*level->GetSquare(at.col, at.row), {.byPowerup = byPowerup});
        Settle();
    }
    int CountPieces(ItemsTypes type) const {
        return static_cast<int>(
            std::ranges::count_if(level->GetItems(), [type](const Item* item) { return item->currentType == type; }));
    }
};

TEST_F(ItemGeneratorsTest, EachHitTakesAGeneratorToItsNextStage) {
    struct Case {
        const char* generator;
        const char* goal;
        bool byPowerup;
        // How many items the goal still needs after each hit.
        std::vector<int> left;
        int coveredAtTheEnd;
    };
    // An extra hit at the end of a row shows what happens afterwards. In the first row the goal
    // drops to 1 and 0, and the third hit changes nothing while the generator keeps its four
    // cells. In the fourth row three items come out, the cells become free, and the goal stays at
    // 2. The last two rows differ just in the kind of hit: the generator ignores a plain one and
    // gives its item to a power-up.
    const Case cases[] = {
        {"[2,2,0,1]", "DC_01:2", false, {1, 0, 0}, 4},
        // The first item is ready from the start, unless the level's text sets another stage.
        {"[2,2,1,2]", "DC_02:2", false, {1, 1, 0}, 4},
        {"[2,2,1,2,1]", "DC_02:2", false, {2, 1, 1, 0}, 4},
        // This generator needs only one blast per item, and has three items.
        {"[2,2,8,9]", "DC_09:5", true, {4, 3, 2, 2}, 0},
        {"[2,2,9,10]", "DC_10:1", false, {1, 1}, 4},
        {"[2,2,9,10]", "DC_10:1", true, {0}, 0},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.generator);
        PlayWith(one.generator, one.goal);
        std::vector<int> left;
        while (left.size() < one.left.size()) {
            // The generator starts at [2,2], so this is its far corner. A hit there must count for
            // the whole object.
            Hit({3, 3}, one.byPowerup);
            left.push_back(Left());
        }
        EXPECT_EQ(left, one.left);
        EXPECT_EQ(Covered(), one.coveredAtTheEnd);
        level->Object().Destroy();
        RunFrame();
    }
}

// A tree with pears, lemons and plums, in this order.
TEST_F(ItemGeneratorsTest, GeneratorStopsWhenNoGoalNeedsAnyOfItsItems) {
    // The huge score goal keeps the level from being won once both fruit goals are reached. The
    // four hits release a pear, a lemon, a plum and another pear, so the goals go from (2,1) to
    // (1,1), (1,1), (1,0) and (0,0).
    PlayWith("[2,2,10,11,2]", "DC_01:2,DC_03:1,SCORE:1000000");
    const auto left = [this] {
        return std::pair(level->goals->GetTargets()[0].left, level->goals->GetTargets()[1].left);
    };
    const auto acceptsHits = [this] { return !level->itemGenerators->IgnoresHitsOn(*level->GetSquare(2, 2)); };
    // No goal needs the lemon, so it just falls off the board.
    for (const std::pair<int, int>& after : {std::pair(1, 1), std::pair(1, 1), std::pair(1, 0), std::pair(0, 0)}) {
        EXPECT_TRUE(acceptsHits());
        Hit({3, 3});
        EXPECT_EQ(left(), after);
    }
    EXPECT_FALSE(acceptsHits());
    EXPECT_EQ(Covered(), 4);
}

// The generators are a closed flower, and a tree whose goal is already reached.
TEST_F(ItemGeneratorsTest, ToolIsNotUsedUpOnAGeneratorThatIgnoresHits) {
    for (const auto& [generator, goals, hits] :
         {std::tuple{"[2,2,4,5,1]", "DC_05:3", 0}, std::tuple{"[2,2,0,1]", "DC_01:1,SCORE:1000000", 1}}) {
        PlayWith(generator, goals);
        for (int hit = 0; hit < hits; ++hit) Hit({3, 3});
        // The tool must stay selected after the tap, and no tool work may start, so the player can
        // still use it on another cell.
        level->boosters->SetActivatedBoost(BoostType::Shovel);
        Tap({3, 3});
        EXPECT_EQ(level->boosters->ActivatedBoost(), BoostType::Shovel);
        EXPECT_FALSE(level->activity->Has(Work::Tool));
        level->Object().Destroy();
        RunFrame();
    }
}

TEST_F(ItemGeneratorsTest, ReleasedPieceReplacesAPlainOne) {
    for (const auto& [generator, goal, type] :
         {std::tuple{"[2,2,5,6]", "INGREDIENT1:1", ItemsTypes::INGREDIENT},
          std::tuple{"[2,2,6,7]", "SI_MULTISTAGE_HIDDEN:1", ItemsTypes::SPECIAL}}) {
        PlayWith(generator, goal);
        // The count is taken before the hit. Afterwards it must be the same, with one piece of the
        // new type among them, so the released piece takes a place and does not add one.
        const auto pieces = level->GetItems().size();
        Hit({2, 3});
        EXPECT_EQ(CountPieces(type), 1);
        EXPECT_EQ(level->GetItems().size(), pieces);
        level->Object().Destroy();
        RunFrame();
    }
}

TEST_F(ItemGeneratorsTest, LastMoveWinsWithAnItemThatIsStillFlying) {
    std::string collectors = "Collectors";
    // Puts a collector on each of the 36 cells, so the ingredient is collected wherever it lands.
    // Cell 8, for example, becomes [2,1].
    for (int cell = 0; cell < 36; ++cell) collectors += fmt::format(" [{},{}]", cell % 6, cell / 6);
    PlayWith("[2,2,5,6]", "INGREDIENT1:1\n" + collectors);
    level->Limit = 0;
    // Hits the square directly instead of through Hit, which would wait for the item to land. With
    // no moves left, the search for matches then has to see that the flying item will reach the
    // goal, and must not let the level fail.
    level->hits->DestroyBlock(*level->GetSquare(2, 3), {});
    level->cascade->FindMatches();
    RunUntil([this] { return level->gameStatus() != GameState::Playing; });
    EXPECT_EQ(level->gameStatus(), GameState::PreWinAnimations);
}

TEST_F(ItemGeneratorsTest, FlowerIsOpenAfterEveryOtherMove) {
    PlayWith("[2,2,4,5]", "DC_05:9");
    level->StartRendering();
    // Stands in for a move without a swap, so no match can hit the flower by accident.
    const auto makeMove = [this] {
        level->moves->OnMove(true);
        level->cascade->FindMatches();
        Settle();
    };
    // Creates a propeller just to see which square it picks, then removes it before it can fly
    // there and change the goal.
    const auto bombTargetsGenerator = [this] {
        level->propellers->CreatePropeller(nullptr, {}, 0, ItemsTypes::EXPLOSIVE);
        const bool there = IsItemGenerator(level->propellers->activePropellers.at(0)->TargetSq->Type());
        level->propellers->activePropellers.at(0)->Object().Destroy();
        level->propellers->Reset();
        return there;
    };
    const auto looksClosed = [this] {
        std::vector<SpriteRenderer*> images;
        level->GameField->CollectInChildren(images);
        return std::ranges::any_of(
            images, [](const SpriteRenderer* image) { return image->sprite.Name() == "board/night_flower_closed"; });
    };
    EXPECT_TRUE(bombTargetsGenerator());
    EXPECT_FALSE(looksClosed());
    makeMove();
    EXPECT_TRUE(looksClosed());
    // The flower is closed after the first move, so this hit leaves the goal at 9. After the
    // second move the same hit brings it down to 8.
    Hit({2, 2});
    EXPECT_EQ(Left(), 9);
    EXPECT_FALSE(bombTargetsGenerator());
    makeMove();
    EXPECT_FALSE(looksClosed());
    Hit({2, 2});
    EXPECT_EQ(Left(), 8);
}

TEST_F(ItemGeneratorsTest, TreeIsAPropellerTargetInEachOfItsCells) {
    PlayWith("[2,2,0,1]", "DC_01:6");
    std::vector<Cell> cells;
    for (const Square* square : level->GetSquaresArray())
        level->itemGenerators->AddPropellerTargets(level->goals->GetTargets()[0], *square, false, cells);
    // The list holds each of the four cells six times, once for each item the goal still needs.
    // The calls above all append to the same list.
    EXPECT_EQ(cells.size(), 4u * 6u);
    EXPECT_EQ(std::ranges::count(cells, level->GetSquare(3, 3)->cell), 6);
}

TEST_F(ItemGeneratorsTest, GeneratorsOutsideTheBoardAreLeftOut) {
    // The board ends at column and row 5, so [8,8] is outside it, and the last entry has too few
    // numbers. Eight covered cells mean that just two of the five entries were placed.
    PlayWith("[0,0,0,1] [0,3,77,1] [8,8,0,1] [4,4,3,1,-9] [0,4,0]", "DC_01:1");
    EXPECT_EQ(Covered(), 8);
}

TEST_F(ItemGeneratorsTest, ReadingStopsIfTwoGeneratorsCoverTheSameCell) {
    // The first generator covers columns and rows 0 and 1, so the second one collides with it at
    // [1,1]. The third would fit, but it is not placed either, which leaves four covered cells.
    PlayWith("[0,0,0,1] [1,1,0,1] [4,4,0,1]", "DC_01:1");
    EXPECT_EQ(Covered(), 4);
    EXPECT_THAT(
        CheckLevelText(LevelText({"ABCD", "CDAB", "BADC", "DCBA"},
                                 "TARGETS DC_01:1\nItem Generators configCSV|[0,0,0,1] [1,1,0,1]\n"),
                       100),
        testing::ElementsAre("line 8: Invalid ItemGenerator format: configCSV|[0,0,0,1] [1,1,0,1]. Expected for "
                             "e.g.: configCSV|[0,0,6,6] [1,1,6,6] [2,2,6,6]: two generators cover the cell "
                             "[1,1]"));
}

}  // namespace
}  // namespace brisklane
