/*
 * Plays whole levels and compares what blasts leave behind with drawings of the board. `BoardWith`
 * puts powerups in the middle of a board that has no matches, a tap or swap sets them off, and
 * `AfterBlast` captures the result before pieces fall. The remaining tests cover what a drawing
 * cannot show, such as flights of propellers, timing, and pieces that must survive. Weak
 * references tell whether a particular piece still exists, wherever it has fallen.
 */
#include <gmock/gmock.h>
#include <sstream>

#include "board/BoardRules.h"
#include "board/blasts/BlastData.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/effects/Wobble.h"
#include "board/goals/Goals.h"
#include "board/hits/Hits.h"
#include "board/pieces/Square.h"
#include "board/propellers/PropellerManager.h"
#include "engine/core/Clock.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;
using Rows = std::vector<std::string>;

// A board of nine columns and rows without a match. `pieces` start in the middle and continue to the right. The goal is
// to collect pieces of the colour C, which is the most common one.
std::string BoardWith(std::string_view pieces) {
    std::array<std::string, 9> rows;
    // Neighbours in a row differ by one colour and neighbours in a column by two, so no two equal
    // pieces touch. The rows begin with A, C, E, A and so on.
    for (int row = 0; row < 9; ++row)
        for (int col = 0; col < 9; ++col) rows[row] += static_cast<char>('A' + (col + 2 * row) % maxColors);
    rows[4].replace(4, pieces.size(), pieces);
    // The goal of 99 is more than the 81 cells of the board, so a single blast cannot finish the
    // level while it is being examined.
    return LevelText({rows[0], rows[1], rows[2], rows[3], rows[4], rows[5], rows[6], rows[7], rows[8]},
                     "Item Gen Cols 99\nTARGETS ITEM3:99\n");
}

class BlastsTest : public LevelTest {
protected:
    int CountGoalPieces() const { return static_cast<int>(level->blasts->PiecesOfColor('C' - 'A').size()); }
    // The board after all blasts but before the fall, with a dot for each plain piece.
    Rows AfterBlast() {
        // The destruction starts some frames after the move. Without this first wait, the second
        // one would end at once and the board would be captured untouched.
        RunUntil([this] { return level->activity->Has(Work::Destruction); });
        RunUntil([this] { return !level->activity->Has(Work::Destruction); });
        Rows rows = Shown();
        // Powerups keep their letters. In the drawing of `tt`, for instance, a t is still there in
        // the middle.
        for (std::string& row : rows)
            for (char& piece : row) piece = piece == ' ' ? 'x' : piece >= 'A' && piece <= 'F' ? '.' : piece;
        return rows;
    }
};

// Boards after a blast, side by side. An x marks each cell that became empty. A heading with one piece means that it is
// tapped. With two pieces, the first one is dragged onto the second. The number is that of the propellers that take
// off.
constexpr std::string_view drawings[] = {
    R"(h            v            e            t            p:1          r
.........    ....x....    .........    .........    .........    ..x.....x
.........    ....x....    .........    .........    .........    x.....x..
.........    ....x....    ...xxx...    ...xxx...    .........    ....x....
.........    ....x....    ..xxxxx..    ..xxxxx..    ....x....    ..x.....x
xxxxxxxxx    ....x....    ..xxxxx..    ..xxxxx..    ...xxx...    x...x.x..
.........    ....x....    ..xxxxx..    ..xxxxx..    ....x....    ....x....
.........    ....x....    ...xxx...    ...xxx...    .........    ..x.....x
.........    ....x....    .........    .........    .........    x.....x..
.........    ....x....    .........    .........    .........    ....x....)",
    R"(vh           eh           ve           ee           tt           te
.....x...    ....xxx..    ....xxx..    .........    .........    .........
.....x...    ....xxx..    ....xxx..    ...xxxxx.    ..xxxxxxx    ..xxxxxxx
.....x...    ....xxx..    ....xxx..    ..xxxxxxx    ..xxxxxxx    ..xxxxxxx
.....x...    xxxxxxxxx    xxxxxxxxx    ..xxxxxxx    ..xxxxxxx    ..xxxxxxx
xxxxxxxxx    xxxxxxxxx    xxxxxxxxx    ..xxxxxxx    ..xxxtxxx    ..xxxxxxx
.....x...    xxxxxxxxx    xxxxxxxxx    ..xxxxxxx    ..xxxxxxx    ..xxxxxxx
.....x...    ....xxx..    ....xxx..    ..xxxxxxx    ..xxxxxxx    ..xxxxxxx
.....x...    ....xxx..    ....xxx..    ...xxxxx.    ..xxxxxxx    ..xxxxxxx
.....x...    ....xxx..    ....xxx..    .........    .........    .........)",
    R"(pt:1         th           vt           pp:3         pe:1         hp:1
.........    .....x...    ...xxxxx.    .........    .........    .........
...xxx...    .....x...    ...xxxxx.    .........    .........    .........
..xxxxx..    xxxxxxxxx    ...xxxxx.    .........    .........    .........
.xxxxxxx.    xxxxxxxxx    ...xxxxx.    .....x...    .....x...    .....x...
.xxxxxxx.    xxxxxxxxx    xxxxxxxxx    ....xxx..    ....xxx..    ....xxx..
.xxxxxxx.    xxxxxxxxx    ...xxxxx.    .....x...    .....x...    .....x...
..xxxxx..    xxxxxxxxx    ...xxxxx.    .........    .........    .........
...xxx...    .....x...    ...xxxxx.    .........    .........    .........
.........    .....x...    ...xxxxx.    .........    .........    .........)",
    R"(rr           rC           er           rp:16        tr
xxxxxxxxx    ..x.....x    xxxxxxxxx    ..x.....x    xxxxxxxxx
xxxxxxxxx    x.....x..    xxxxxxxxx    x.....x..    xxxxxxxxx
xxxxxxxxx    ....x....    xxxxxxxxx    ....x....    xxxxxxxxx
xxxxxxxxx    ..x.....x    xxxxxxxxx    ..x.x...x    xxxxxxxxx
xxxxxxxxx    x...xxx..    xxxxxxxxx    x..xxxx..    xxxxxxxxx
xxxxxxxxx    ....x....    xxxxxxxxx    ....x....    xxxxxxxxx
xxxxxxxxx    ..x.....x    xxxxxxxxx    ..x.....x    xxxxxxxxx
xxxxxxxxx    x.....x..    xxxxxxxxx    x.....x..    xxxxxxxxx
xxxxxxxxx    ....x....    xxxxxxxxx    ....x....    xxxxxxxxx)",
};

// Cuts each block of drawings into columns and plays every one on a level of its own. A column
// consists of its heading and nine rows, which are compared with the board after the blast.
TEST_F(BlastsTest, EachPowerupAndPairClearsItsOwnArea) {
    for (std::string_view drawing : drawings) {
        std::vector<Rows> columns;
        std::istringstream lines{std::string(drawing)};
        for (std::string line; std::getline(lines, line);) {
            std::istringstream cells(line);
            std::string cell;
            // Cells are separated by spaces, so the n-th word of each line belongs to the n-th
            // column. The heading line comes first and creates the columns.
            for (std::size_t column = 0; cells >> cell; ++column) {
                if (column == columns.size()) columns.emplace_back();
                columns[column].push_back(cell);
            }
        }
        for (const Rows& column : columns) {
            SCOPED_TRACE(column[0]);
            std::istringstream heading(column[0]);
            std::string pieces, takeOffs;
            std::getline(heading, pieces, ':');
            // Without a colon nothing is left to read and `takeOffs` stays empty. The zero put in
            // front of it below turns that into 0, while "16" becomes "016", which is still read
            // as 16.
            std::getline(heading, takeOffs);
            Play(BoardWith(pieces));
            // These are taken before the move, since both pieces may be gone afterwards. For a tap
            // the second one is an ordinary neighbour, so its fate isn't checked.
            const WeakRef<Item> first = level->GetItem(4, 4), second = level->GetItem(5, 4);
            const int before = CountGoalPieces();
            if (pieces.size() == 1)
                Tap({4, 4});
            else
                Swap({4, 4}, {5, 4});
            EXPECT_THAT(AfterBlast(), ElementsAreArray(column.begin() + 1, column.end()));
            // Propellers are counted before the level settles, while they are still flying. In
            // `rp:16`, the 15 pieces of colour C on the board and the propeller itself make 16.
            EXPECT_EQ(level->propellers->activePropellers.size(), std::stoul("0" + takeOffs));
            Settle();
            EXPECT_FALSE(first || (second && pieces.size() == 2));
            // Whatever disappeared from the board in this colour must have been counted for the
            // goal, exactly once. The sum only works out if no new piece of colour C enters.
            EXPECT_EQ(level->goals->GetTargets()[0].Collected(), before - CountGoalPieces());
            level->Object().Destroy();
            RunFrame();
        }
    }
}

TEST_F(BlastsTest, PropellersHitTheirTargetsWithThePowerupTheyCarry) {
    struct Flight {
        std::string_view pieces;
        // The cross of the first propeller, and the cells that are hit. Matches may destroy more pieces.
        int atLeast;
    };
    // The first number is the propeller's own cell and its four neighbours. For `ph`, a line of
    // nine cells shares at most three with that cross, so at least six more are hit.
    for (const Flight& flight : {Flight{"p", 5 + 1}, Flight{"pp", 5 + 3}, Flight{"ph", 5 + 6}, Flight{"pe", 5 + 6}}) {
        SCOPED_TRACE(flight.pieces);
        Play(BoardWith(flight.pieces));
        const std::size_t before = level->GetItems().size();
        if (flight.pieces.size() == 1)
            Tap({4, 4});
        else
            Swap({4, 4}, {5, 4});
        Settle();
        // The propellers choose their own targets, so only a lower limit for the destroyed pieces
        // can be given.
        EXPECT_LE(level->GetItems().size(), before - flight.atLeast);
        level->Object().Destroy();
        RunFrame();
    }
}

TEST_F(BlastsTest, IngredientsSurviveBlastsButPinwheelsOnlyIfTheSceneSaysSo) {
    for (const bool destroysRainbow : {true, false}) {
        Play(LevelText({"ABCDE", "CDiFA", "EFerC", "ABCDE", "CDEFA"}));
        // The rule is read from the level's object, so it is added after `Play` has created the
        // level and before the bomb goes off. Both pieces under test lie directly next to the
        // bomb, inside its area.
        level->Object().Add<SceneRules>().bExplosionDestroysRainbow = destroysRainbow;
        const WeakRef<Item> ingredient = level->GetItem(2, 1), rainbow = level->GetItem(3, 2);
        Tap({2, 2});
        Settle();
        EXPECT_TRUE(ingredient);
        EXPECT_EQ(static_cast<bool>(rainbow), !destroysRainbow);
        level->Object().Destroy();
        RunFrame();
    }
}

TEST_F(BlastsTest, CageBreaksWhenTheRocketReachesIt) {
    std::string text = LevelText({"hCDEFABCX", "CDEFABCDE"});
    // These edits turn the X at the end of the first row into a cage with a piece. They rely on
    // the first "140" and the first "8,0" in the generated text. If one is missing, `find` returns
    // npos and `replace` throws, so a changed format cannot go unnoticed.
    text.replace(text.find("140"), 3, "130");
    text.replace(text.find("8,0"), 3, "0,1");
    Play(text);
    const Square& cage = *level->GetSquare(8, 0);
    Tap({0, 0});
    // The hit is announced when the rocket starts, long before it arrives. The time is taken from
    // this moment.
    RunUntil([&] { return cage.Data().hitsOnTheWay == 1; });
    const double fired = Clock::GameTime();
    RunUntil([&] { return cage.Blocks() == 0; });
    // From column 0 to column 8 the rocket travels eight cells. The tolerance allows for frames
    // that don't end exactly at the moment of the break.
    EXPECT_NEAR(Clock::GameTime() - fired, BreakTime(eBlastType::HDestroyer, 8 * LevelView::squareWidth), 0.05);
    // The hit is used up by the cage, and the piece inside stays.
    EXPECT_TRUE(cage.item);
}

TEST_F(BlastsTest, PinwheelReachesAllPlainPiecesOfAColour) {
    Play(BoardWith("r"));
    std::size_t reds = 0;
    for (const std::string& row : Shown()) reds += static_cast<std::size_t>(std::ranges::count(row, 'A'));
    // The expected number is counted from the drawn board, independently of the function being
    // tested.
    EXPECT_EQ(level->blasts->PiecesOfColor(0).size(), reds);
}

TEST_F(BlastsTest, WobblingPieceStaysInItsCellInSlowFrames) {
    auto& wobble = SceneObject::Create("Piece").Add<Wobble>();
    wobble.Push({8, 0}, 0, *GetBlastDataFromType(eBlastType::TNT));
    // Steps as long as 0.3 can make a spring overshoot further with every frame. The position is
    // checked after each one, because a later swing could bring the piece back.
    for (int frame = 0; frame < 5; ++frame) {
        RunFrame(0.3);
        EXPECT_LT(std::abs(wobble.Object().Position().x), 0.5f);
    }
}

TEST_F(BlastsTest, PassingBlastDoesNotDelayALaterHit) {
    Play(LevelText({"BCDEF", "CDhFB", "EFACD", "BDAEF"}));
    // This piece lies just below the right end of the rocket's row, so the blast passes it without
    // destroying it.
    const WeakRef<Item> passed = level->GetItem(4, 2);
    Tap({2, 1});
    Settle();
    ASSERT_TRUE(passed);
    const double begun = Clock::GameTime();
    // Whatever the earlier blast has set on the piece must be over by now. The new hit has to
    // destroy it promptly, without waiting for a blast that is long gone.
    level->hits->DestroyItem(*passed);
    RunUntil([&] { return !passed; });
    EXPECT_LT(Clock::GameTime() - begun, 0.3);
}

}  // namespace
}  // namespace brisklane
