/*
 * Checks how pieces are created for a level: the starting board, the help when no move is left,
 * the reshuffle, growing vines and powerups in refills. Most tests draw a tiny board whose outcome
 * can be worked out by hand, play it through LevelTest and inspect the cells afterwards. AnyPieces
 * instead leaves the choice of pieces to the game.
 */
#include <gmock/gmock.h>

#include "board/generation/LevelGeneration.h"
#include "board/goals/Score.h"
#include "board/hits/Hits.h"
#include "board/level_flow/Continues.h"
#include "board/matching/Matches.h"
#include "board/matching/MoveFinder.h"
#include "board/new_pieces/NewPieces.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

using testing::ElementsAre;

std::string AnyPieces(int cols, int rows, std::string_view header = "") {
    std::string text =
        fmt::format("TARGETS SCORE:1000000\nSIZE {}/{}\nLIMIT 0/30\nCOLOR LIMIT 4\n{}", cols, rows, header);
    // The first pass writes the rows of cells and the second the rows of pieces, because a level
    // text lists them in this order.
    for (const char* token : {"10 ", "9,0 "})
        for (int row = 0; row < rows; ++row) {
            for (int col = 0; col < cols; ++col) text += token;
            text += "\n";
        }
    return text;
}

TEST_F(LevelTest, StartingBoardHasAMoveButNoMatches) {
    // Use small boards with few colours, because they rarely have a move and no matches by chance.
    for (int rows : {3, 4, 9}) {
        Play(AnyPieces(4, rows));
        EXPECT_EQ(level->turn.playerOpID, 0);
        EXPECT_EQ(level->score->points, 0) << "something matched before the first move";
        EXPECT_TRUE(FindMove(level->Board()));
        // The old level has to go before Play creates the next one.
        level->Object().Destroy();
        RunFrame();
    }
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(LevelTest, BoardWithoutAPossibleMoveGetsARocket) {
    // Each colour occurs only twice, so no swap can line up three. A move exists only because a
    // powerup was added.
    Play(LevelText({"ABC", "BCA"}));
    ASSERT_TRUE(FindMove(level->Board()));
    EXPECT_EQ(FindMove(level->Board())->kind, MoveKind::PowerupDento);
}

TEST_F(LevelTest, ContinuedLevelGetsAPossibleMove) {
    Play(LevelText({"BCD", "CDA", "AAB"}, "LIMIT 0/1\nItem Gen Cols 99\n"));
    // Completes AAA in the bottom row and uses up the only move. What remains is two each of B, C
    // and D, so no match is possible.
    Swap({2, 1}, {2, 2});
    Settle();
    ASSERT_EQ(level->gameStatus(), GameState::PreFailed);
    ASSERT_FALSE(FindMove(level->Board()));
    level->continues->Continue({});
    Run(10);
    EXPECT_EQ(level->gameStatus(), GameState::Playing);
    EXPECT_TRUE(FindMove(level->Board()));
}

TEST_F(LevelTest, ReshuffleChangesOnlyFreePlainPieces) {
    // The pieces in lower case are not plain ones and must stay where they are.
    std::string text = LevelText({"ABCD", "CDAB", "ABCi", "CDvB"});
    // The second cell is a cage.
    text.replace(text.find("10 10"), 5, "10 13");
    Play(text);
    level->generation->NoMatches();
    EXPECT_EQ(level->gameStatus(), GameState::RegenLevel);
    RunUntil([this] { return level->gameStatus() == GameState::Playing; });

    const std::vector<std::string> after = Shown();
    EXPECT_EQ(after[0][1], 'B');
    EXPECT_EQ(after[2][3], 'i');
    EXPECT_EQ(after[3][2], 'v');
    EXPECT_THAT(after, testing::Not(ElementsAre("ABCD", "CDAB", "ABCi", "CDvB")));
    EXPECT_TRUE(GetMatches(level->Board()).empty());
    EXPECT_EQ(level->generation->GetNoMoreMatchesCount(), 1);
    EXPECT_TRUE(level->activity->CanPlayerMove());
}

TEST_F(LevelTest, VinesGrowOncePerMoveUnlessOneWasDestroyed) {
    std::string text = LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"});
    // The last match is the final cell of the last row of cells, so the vine starts at the bottom
    // right.
    text.replace(text.rfind("10 \n"), 2, "17");
    Play(text);
    const auto thriving = [this] {
        return std::ranges::count(level->GetSquaresArray(), SquareTypes::THRIVING, &Square::Type);
    };
    EXPECT_EQ(thriving(), 1);
    // The match covers columns 0 to 2 of row 2. The vine in column 4 isn't touched and spreads.
    Swap({2, 2}, {2, 3});
    Settle();
    EXPECT_EQ(thriving(), 2);

    level->Object().Destroy();
    // This vine is at the bottom left, directly below the match. It is destroyed, which also keeps
    // the other one from growing.
    text.replace(text.rfind("10 10 10 10 17"), 2, "17");  // next to the match
    Play(text);
    EXPECT_EQ(thriving(), 2);
    Swap({2, 2}, {2, 3});
    Settle();
    EXPECT_EQ(thriving(), 1);
}

TEST_F(LevelTest, RefillCreatesPowerupsWithinTheLimitsOfTheLevel) {
    Play(AnyPieces(7, 7, "powupUniqueTypeMaxOnGrid EXPLOSIVE:1\nautoPowGenPerMove 1\n"));
    PowerupSeeds& seeds = level->newPieces->generator.powerups;
    // Empties the whole board, so that the refill has room for a large pattern.
    for (Item* item : level->GetItems()) level->hits->DestroyItem(*item);
    seeds.currFallGen = true;
    seeds.SetupTypesList();
    while (level->activity->Has(Work::Destruction)) RunFrame();
    std::vector<WeakRef<Item>> made;
    for (Square* square : level->GetSquaresArray()) made.emplace_back(square->GenItem(0, GenFrom::ItemGenConfig));
    // The new pieces get their colours together, since a powerup arises from a pattern across
    // several of them.
    level->newPieces->GenColorForNewItems(made);
    EXPECT_TRUE(std::ranges::any_of(GetCombine(level->Board()),
                                    [](const Combine& combine) { return combine.nextType == ItemsTypes::EXPLOSIVE; }));
    // Matches autoPowGenPerMove 1. The request flag is used up as well.
    EXPECT_EQ(seeds.generatedInCurrMove, 1);
    EXPECT_FALSE(seeds.currFallGen);
}

}  // namespace
}  // namespace brisklane
