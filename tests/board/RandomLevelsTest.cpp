/*
 * Plays generated boards with random input and checks that each comes to rest in a consistent
 * state. LevelWriter turns a seed into a level text, the fixture plays it with or without a
 * display, and PlayOn performs one random action at a time. The same seed feeds the writer, the
 * rules of the game and the player, so a failing board can be played again from its number.
 */
#include "board/features/SpecialItemPrefab.h"
#include "engine/core/Random.h"
#include "engine/draw/Display.h"
#include "engine/draw/Screen.h"
#include "tests/board/LevelTest.h"
#include "tests/board/PlayMove.h"

namespace brisklane {
namespace {

// Writes levels that nobody would draw: everything that a board can hold, anywhere and at once. Some of it lies beside
// the board.
class LevelWriter {
public:
    explicit LevelWriter(std::uint32_t seed) : random(seed), cols(random.Range(3, 10)), rows(random.Range(3, 10)) {}

    std::string Write() {
        // With 1000 moves and a goal of two billion points, the 25 actions of the test don't bring
        // the level to its end.
        std::string text = fmt::format(
            "DIFFICULTY EASY\nTARGETS SCORE:2000000000\nSIZE {}/{}\nLIMIT 0/1000\nCOLOR LIMIT {}\nSTARS 1/2/3\n"
            "ItemPlusNOneIn 15\nMaxPlusNItems 5\nPlusNIndices {},1\n",
            cols, rows, random.Range(3, 7), Place());
        text += fmt::format("TotalConveyors 3\nConveyor 0 {}\nConveyor 1 {}\nConveyor 2 {}\n", Conveyor(), Conveyor(),
                            Conveyor());
        text += fmt::format("TotalPartitionSets 2\nPartitionSet 0 0 | {}\nPartitionSet 1 {} | {}\n", Walls(),
                            random.Range(1, 4), Walls());
        text += fmt::format("Portals [{}-false] [{}-true]\n", Portal(), Portal());
        text += fmt::format("Hidden Objects [{},{}] [{},{}]\nCollectors [{}]\n", Place(), random.Range(0, 4), Place(),
                            random.Range(0, 4), Place());

        constexpr const char* cells[] = {"20", "50", "130", "131", "140", "142", "16", "17", "00", "27"};
        constexpr const char* pieces[] = {"8,0", "1,0", "2,0", "3,0", "4,0", "6,0", "7,0", "5,0"};
        // About one square in four and one piece in five differ from the usual 10 and 9,0.
        AddRows(text, "10", 4, [&] { return std::string(cells[random.Range(0, std::size(cells))]); });
        AddRows(text, "9,0", 5, [&] {
            // Half of the unusual pieces come from the list, the other half are special items with
            // a random prefab.
            if (random.Range(0, 2) == 0) return std::string(pieces[random.Range(0, std::size(pieces))]);
            const int last = static_cast<int>(SpecialItemPrefabs().size());
            return fmt::format("10,{},{},{}", random.Range(0, last), random.Range(0, 3), random.Range(0, 6));
        });
        return text;
    }

private:
    std::string Place() { return fmt::format("{},{}", random.Range(0, cols), random.Range(0, rows)); }
    // Down the board: others may lead pieces in a circle, which takes its time.
    std::string Portal() {
        // The entrance is above this row and the exit in it or below: with 9 rows, 0 to 3 lead to
        // 4 to 8. Boards have at least 3 rows, so neither range is empty.
        const int below = rows / 2;
        return fmt::format("({},{})-({},{})", random.Range(0, cols), random.Range(0, below), random.Range(0, cols),
                           random.Range(below, rows));
    }
    std::string Conveyor() {
        int col = random.Range(0, cols), row = random.Range(0, rows);
        std::string chain = fmt::format("{},0.1 | [{},{}]", random.Range(0, 4), col, row);
        for (int length = random.Range(1, 6); length > 0; --length) {
            // `way` refers to the coordinate that grows in this step. Steps go only right or down,
            // so a chain never comes back to a cell.
            int& way = random.Range(0, 2) ? col : row;
            // Ends the chain before a cell outside the board is written: in a board of 5 columns,
            // a step right from column 4 gives 5 and stops.
            if (++way == (&way == &col ? cols : rows)) break;
            chain += fmt::format(" [{},{}]", col, row);
        }
        return chain;
    }
    std::string Walls() {
        std::string walls;
        for (int count = random.Range(1, 5); count > 0; --count) {
            const int col = random.Range(0, cols), row = random.Range(0, rows), across = random.Range(0, 2);
            // The second cell is to the right or below. It isn't held to the board, so a wall in
            // the last column or row can reach beside it.
            walls += fmt::format("[({},{})-({},{})] ", col, row, col + across, row + 1 - across);
        }
        return walls;
    }
    // `other` is called anew for each unusual cell, so each gets its own roll.
    template <class Other>
    void AddRows(std::string& text, const char* usual, int oneIn, Other other) {
        for (int row = 0; row < rows; ++row, text += "\n")
            for (int col = 0; col < cols; ++col) text += (random.Range(0, oneIn) == 0 ? other() : usual) + " ";
    }

    // Must stay declared before `cols` and `rows`: members are initialised in this order, and both
    // sizes are rolled from it.
    Random random;
    int cols, rows;
};

// Unseen, and with everything that is made for show.
class RandomLevelsTest : public LevelTest, public testing::WithParamInterface<bool> {
protected:
    void SetUp() override {
        if (GetParam()) Display::Open(Screen::Headless(90, 160));
    }
    void TearDown() override { Display::Close(); }
    // Moves, taps and swaps of nothing, pauses and restarts, also while pieces still fall.
    void PlayOn(Random& player) {
        const int cols = level->LC.maxCols, rows = level->LC.maxRows;
        const std::optional<PossibleMove> best = FindMove(level->Board());
        // Values 4 to 11 fall to the default, so two actions in three try the move that was found.
        switch (player.Range(0, 12)) {
            case 0:
                level->SetGameStatus(GameState::Pause);
                Run(0.5);
                level->SetGameStatus(GameState::Playing);
                break;
            case 1:
                level->RestartLevel();
                RunUntil([this] { return level->gameStatus() == GameState::Playing; });
                break;
            case 2:
                Tap({player.Range(0, cols), player.Range(0, rows)});
                break;
            case 3:
                // Either square may be missing, and then nothing is swapped.
                if (Square* from = level->GetSquare(player.Range(0, cols), player.Range(0, rows)))
                    if (Square* to = from->GetNeighbor(0, 1)) level->moves->Swap(*from, *to);
                break;
            default:
                Run(0.6);  // a pending tap elsewhere would swallow this one
                if (best) PlayMove(*level, *best);
                RunFrame();
                // Counts only input that the board has taken up, as a move found before the wait
                // may no longer fit.
                if (level->moves->dragBlocked) ++made;
        }
        Run(player.Range(0.0f, 1.0f));
        // One time in three, the next action comes without waiting for the board to settle.
        if (player.Range(0, 3) > 0) Settle();
    }
    int made = 0;
};

INSTANTIATE_TEST_SUITE_P(, RandomLevelsTest, testing::Bool());

TEST_P(RandomLevelsTest, AllFeaturesTogetherAlwaysSettle) {
    // The loop ends at the first seed that fails, so the trace shows the board at fault.
    for (std::uint32_t seed = 1; seed <= (GetParam() ? 20 : 100) && !HasFailure(); ++seed) {
        const std::string text = LevelWriter(seed).Write();
        SCOPED_TRACE(fmt::format("seed {}\n{}", seed, text));
        // Seeded before Play, so that what loading rolls from the rules repeats as well.
        Random::Rules().Seed(seed);
        Play(text);
        if (GetParam()) level->BecomeSeen();
        Random player(seed);
        for (int move = 0; move < 25 && !HasFailure(); ++move) PlayOn(player);
        Settle();
        for (const Item* item : level->GetItems()) {
            // At rest, piece and square must point to each other and share exactly the same
            // position.
            EXPECT_EQ(item->square->item, item);
            EXPECT_EQ(item->Object().Position(), item->square->Object().Position());
        }
        for (const char* place : {"the cascade:", "a swap:", "the destruction of a piece:"})
            EXPECT_FALSE(log.Has(place)) << log.Errors().back();
        level->Object().Destroy();
        RunFrame();
    }
    // `made` adds up over all seeds. With a display there are 20 times 25, or 500, actions, of
    // which about 333 try a found move; this fails if too many of them come to nothing.
    EXPECT_GT(made, 200);
}

}  // namespace
}  // namespace brisklane
