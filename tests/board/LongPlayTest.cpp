/*
 * Plays a long game on one crowded level, up to 300 turns, and checks after each played turn that
 * the board is full and at rest. A turn either makes the move that FindMove proposes or tries a
 * random swap, lets the board settle, and then compares the items with their squares. Every
 * sixtieth turn, or when no move is found, the level restarts instead.
 */
#include <boost/algorithm/string/replace.hpp>

#include "engine/core/Random.h"
#include "tests/board/LevelTest.h"
#include "tests/board/PlayMove.h"

namespace brisklane {
namespace {

// A level with nearly everything that can be on a board.
constexpr const char* busyLevel =
    "DIFFICULTY EASY\nTARGETS SCORE:2000000000\nSIZE 7/8\nLIMIT 0/100000\nCOLOR LIMIT 5\nSTARS 1/2/3\n"
    "ItemPlusNOneIn 20\nMaxPlusNItems 5\nTotalPartitionSets 1\nPartitionSet 0 1 | [(1,3)-(1,4)] [(2,5)-(3,5)]\n"
    "Portals [(6,3)-(0,5)-false]\nCollectors [3,7]\n"
    "10 10 10 10 10 10 10\n10 20 10 50 10 20 10\n10 10 131 10 131 10 10\n10 10 10 10 10 10 10\n"
    "00 10 142 10 141 10 00\n10 10 10 10 10 10 10\n10 10 10 00 10 10 10\n10 10 10 10 10 10 10\n"
    "9,0 9,0 9,0 5,0 9,0 9,0 9,0\n9,0 9,0 9,0 9,0 9,0 9,0 9,0\n9,0 9,0 9,0 9,0 9,0 9,0 9,0\n"
    "9,0 1,0 9,0 2,0 9,0 3,0 9,0\n9,0 9,0 9,0 9,0 9,0 9,0 9,0\n9,0 4,0 9,0 6,0 9,0 7,0 9,0\n"
    "9,0 9,0 9,0 9,0 9,0 9,0 9,0\n9,0 9,0 9,0 9,0 9,0 9,0 9,0\n";

// The parameter is false to disable all power-ups.
class LongPlayTest : public LevelTest, public testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(, LongPlayTest, testing::Bool());

TEST_P(LongPlayTest, BoardSettlesAfterEachOfHundredsOfMovesAndRestarts) {
    std::string text = busyLevel;
    if (!GetParam()) {
        text =
            "Disabled Powerups PROPELLER-NONE,EXPLOSIVE-NONE,TNT-NONE,RAINBOW-NONE,VERTICAL_STRIPPED-NONE,"
            "HORIZONTAL_STRIPPED-NONE\n" +
            text;
        // The leading space skips the first entry of a row, which is enough here because the rows
        // of pieces start with 9,0.
        for (const char* powerup : {" 1,0", " 2,0", " 3,0", " 4,0", " 6,0", " 7,0"})
            boost::replace_all(text, powerup, " 9,0");
    }
    Play(text);
    Random player(7);
    int made = 0;
    for (int move = 0; move < 300 && !HasFailure(); ++move) {
        const std::optional<PossibleMove> best = FindMove(level->Board());
        if (move % 60 == 59 || !best) {
            level->RestartLevel();
            RunUntil([this] { return level->gameStatus() == GameState::Playing && level->activity->IsSettled(); });
            continue;
        }
        // Read after the restart branch, so the difference covers this turn alone, whatever a
        // restart does to moveID.
        const int before = level->turn.moveID;
        if (player.Range(0, 4) == 0) {  // sometimes make a random swap
            Square& from = *level->GetSquare(player.Range(0, 7), player.Range(0, 8));
            // At the edge of the board there may be no neighbour; the turn then goes on without a
            // swap.
            if (Square* to = from.GetNeighbor(player.Range(-1, 2), 0)) level->moves->Swap(from, *to);
        } else {
            PlayMove(*level, *best);
        }
        RunFrame(player.Range(0.01f, 0.5f));
        Settle();
        made += level->turn.moveID - before;
        EXPECT_TRUE(IsFilled()) << testing::PrintToString(Shown());
        for (const Item* item : level->GetItems()) {
            EXPECT_EQ(item->square->item, item);
            EXPECT_FALSE(item->falling || item->destroying);
            EXPECT_EQ(item->Object().Position(), item->square->Object().Position());
        }
    }
    // At least five of the 300 turns are restarts, so at most 295 are played. This fails if too
    // few of them led to a move.
    EXPECT_GT(made, 150);
    EXPECT_TRUE(log.Errors().empty()) << log.Errors().front();
}

}  // namespace
}  // namespace brisklane
