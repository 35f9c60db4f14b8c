/*
 * Draws small boards as text and checks which cells the match search groups together, which
 * power-up a group forms and in which cell. Cells are numbered row by row from the top left, so
 * cell 5 of a board four columns wide is column 1 of row 1. Fixed shapes cover the choice of
 * power-up, while thousands of random boards are compared with IsMatched, a separate and simpler
 * definition of a match.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "board/matching/Matches.h"
#include "engine/core/Random.h"
#include "tests/board/BoardDrawing.h"

namespace brisklane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

constexpr auto none = ItemsTypes::NONE;
constexpr auto vertical = ItemsTypes::VERTICAL_STRIPPED;
constexpr auto horizontal = ItemsTypes::HORIZONTAL_STRIPPED;
constexpr auto bomb = ItemsTypes::EXPLOSIVE;
constexpr auto rainbow = ItemsTypes::RAINBOW;
constexpr auto propeller = ItemsTypes::PROPELLER;
constexpr auto tnt = ItemsTypes::TNT;

TEST(Matches, ShapeDecidesThePowerupAndItsPlace) {
    // `on` is a column and a row, and is ignored if nothing is formed. A pair in `disabled` names
    // a power-up and what is formed in its place, so {rainbow, tnt} turns a line of five into a
    // tnt.
    struct Case {
        std::initializer_list<std::string_view> shape;
        std::size_t pieces;
        ItemsTypes formed;
        Coord on;
        std::vector<DisabledPowerup> disabled = {};
    };
    // A plain line puts its power-up at index length / 2: 2 for four or five pieces, 3 for six.
    // Stripes run across the line that made them. Where two lines cross, the crossing cell is
    // used. The number of pieces doesn't decide the type: two crossing lines of four have 4 + 4 -
    // 1 = 7 pieces and give a bomb, but five crossing three also has 7 and gives a tnt.
    const Case cases[] = {
        {{"AAA"}, 3, none, {}},
        {{"AAAA"}, 4, vertical, {2, 0}},
        {{"A", "A", "A", "A"}, 4, horizontal, {0, 2}},
        {{"AAAAA"}, 5, rainbow, {2, 0}},
        {{"AAAAAA"}, 6, rainbow, {3, 0}},
        {{"A..", "A..", "AAA"}, 5, bomb, {0, 2}},
        {{"AAA", ".A.", ".A."}, 5, bomb, {1, 0}},
        {{".A.", "AAA", ".A."}, 5, bomb, {1, 1}},
        {{"A...", "A...", "AAAA"}, 6, bomb, {0, 2}},
        {{"A...", "A...", "A...", "AAAA"}, 7, bomb, {0, 3}},
        {{"AAAAA", "..A..", "..A.."}, 7, tnt, {2, 0}},
        {{"AAA", "A..", "A..", "A..", "A.."}, 7, tnt, {0, 0}},
        {{"AAAAAA", "..A...", "..A..."}, 8, rainbow, {2, 0}},
        {{"AA", "AA"}, 4, propeller, {0, 0}},
        {{"AA.", "AAA"}, 5, propeller, {0, 0}},
        {{"AAA", "AAA"}, 6, propeller, {0, 0}},
        {{"AAA", "AAA", "AAA"}, 9, bomb, {0, 0}},
        {{".A", ".A", "AA", "AA"}, 6, horizontal, {0, 2}},
        {{"AA..", "AAAA"}, 6, vertical, {0, 0}},
        {{"AAAAA"}, 5, tnt, {2, 0}, {{rainbow, tnt}}},
        {{"AAAA"}, 4, bomb, {2, 0}, {{vertical, bomb}}},
        {{"AA", "AA"}, 4, none, {}, {{propeller, none}}},
    };
    for (const Case& test : cases) {
        const BoardData board = Draw(test.shape);
        SCOPED_TRACE(testing::PrintToString(test.shape));
        const auto combines = GetCombine(board, test.disabled);
        // The whole shape must be one combination, and the lines below read element 0.
        ASSERT_THAT(combines, SizeIs(1));
        EXPECT_THAT(combines[0].cells, SizeIs(test.pieces));
        EXPECT_EQ(combines[0].formed, test.formed);
        if (test.formed != none)
            EXPECT_EQ(board.Place(*combines[0].formedOn), test.on);
        else
            EXPECT_FALSE(combines[0].formedOn);
    }
}

TEST(Matches, OnlyPlainPiecesOfOneColourMatch) {
    EXPECT_THAT(GetCombine(Draw({"AAvAA", "BB BB", "ACACA", "BBiBB"})), IsEmpty());
    // Touching lines of different colours stay apart, and the row of dots is no match. The last
    // line starts at cell 2 * 7 = 14.
    const auto combines = GetCombine(Draw({"AAABBBB", ".......", "AAA...."}));
    ASSERT_THAT(combines, SizeIs(3));
    EXPECT_THAT(combines[0].cells, ElementsAre(0, 1, 2));
    EXPECT_EQ(combines[1].formed, vertical);
    EXPECT_THAT(combines[2].cells, ElementsAre(14, 15, 16));
}

TEST(Matches, PowerupFormsInTheCellOfTheSwappedPiece) {
    const BoardData board = Draw({"AAAA", "BBBB"});
    // Colour 0 is A. Without a swap the lines would use their third cells, 2 and 6. Here the
    // dragged piece claims cell 3 for the A line and the switched one claims cell 7 for the B
    // line.
    const auto combines =
        GetCombine(board, {}, {.draggedExists = true, .draggedColor = 0, .dragged = 3, .switched = 7});
    ASSERT_THAT(combines, SizeIs(2));
    EXPECT_EQ(combines[0].formedOn, 3);
    EXPECT_EQ(combines[1].formedOn, 7);

    // The dragged piece has left the board, but its colour still decides, so the switched piece isn't used.
    EXPECT_EQ(GetCombine(board, {}, {.draggedExists = true, .draggedColor = 0, .switched = 1})[0].formedOn, 2);
}

TEST(Matches, PowerupAvoidsCagesAndPiecesThatBecomeBetterOnes) {
    BoardData board = Draw({"AAAA"});
    // Cell 2 is the usual place in a line of four. With a cage there, the choice falls back to the
    // first cell, 0.
    board[2].type = SquareTypes::WIREBLOCK;
    EXPECT_EQ(GetCombine(board)[0].formedOn, 0);
    // With cell 0 taken as well, no place is chosen, although cells 1 and 3 hold plain pieces.
    board[0].piece->nextType = rainbow;
    EXPECT_FALSE(GetCombine(board)[0].formedOn);
}

// True if the cell is part of a line of three, or of a block unless `inLine` is true.
bool IsMatched(const BoardData& board, Cell cell, bool inLine) {
    const auto same = [&](int col, int row) {
        const PieceData* piece = board.Piece(board.Next(cell, col, row));
        return piece && piece->COLOR == board[cell].piece->COLOR;
    };
    // A line of three can have the cell at its end, in its middle or at its start, so the offsets
    // run over -2..0, -1..1 and 0..2.
    for (int from = -2; from <= 0; ++from) {
        if (same(from, 0) && same(from + 1, 0) && same(from + 2, 0)) return true;
        if (same(0, from) && same(0, from + 1) && same(0, from + 2)) return true;
    }
    for (int col : {-1, 1})
        for (int row : {-1, 1})
            if (!inLine && same(col, 0) && same(0, row) && same(col, row)) return true;
    return false;
}

TEST(Matches, AllLinesAndNothingElseMatchOnAnyBoard) {
    engine::Random random(3);
    for (int round = 0; round < 3000; ++round) {
        BoardData board(random.Range(1, 12), random.Range(1, 12));
        const int colors = random.Range(4, 7);
        for (Cell cell = 0; cell < board.Count(); ++cell)
            board[cell].piece = MakePiece({.COLOR = random.Range(0, colors)});

        CellSet taken;
        for (const Combine& combine : GetCombine(board))
            for (Cell cell : combine.cells) {
                EXPECT_FALSE(taken[cell]) << "twice";
                // The two directions differ on purpose. A reported cell may belong to a line or a
                // block, but below only lines must be reported, because a block can lose a cell to
                // another match and then stay behind.
                EXPECT_TRUE(IsMatched(board, cell, false));
                taken[cell] = true;
            }
        for (Cell cell = 0; cell < board.Count(); ++cell) EXPECT_TRUE(taken[cell] || !IsMatched(board, cell, true));
        ASSERT_FALSE(HasFailure()) << testing::PrintToString(Show(board));
    }
}

TEST(SquareSearch, VerticalLinesArePreferredToHorizontalOnes) {
    const BoardData board = Draw({"AAA", "A..", "A.."});
    EXPECT_THAT(FindMatchesAround(board, 0), ElementsAre(0, 3, 6));
    // Cell 1 has no vertical line, so the horizontal one is returned, beginning with the cell that
    // was asked for.
    EXPECT_THAT(FindMatchesAround(board, 1), ElementsAre(1, 0, 2));
    EXPECT_THAT(FindMatchesAround(board, 0, FindSeparating::HORIZONTAL), ElementsAre(0, 1, 2));
    EXPECT_THAT(FindMatchesAround(board, 0, FindSeparating::BLOCK), IsEmpty());
}

TEST(SquareSearch, EachMatchIsReturnedOnceIncludingBlocks) {
    EXPECT_THAT(GetMatches(Draw({"AA.B", "AA.B", "CCCB"})),
                ElementsAre(testing::UnorderedElementsAre(0, 1, 4, 5), ElementsAre(8, 9, 10), ElementsAre(3, 7, 11)));
    BoardData fallen = Draw({"AAA"});
    EXPECT_THAT(GetMatches(fallen, FindSeparating::NONE, 3, true), IsEmpty());
    // With the last argument true, the same line counts once its pieces are marked as just
    // created.
    for (Cell cell : {0, 1, 2}) fallen[cell].piece->justCreatedItem = true;
    EXPECT_THAT(GetMatches(fallen, FindSeparating::NONE, 3, true), SizeIs(1));
    fallen[1].piece->destroying = true;
    EXPECT_THAT(GetMatches(fallen), IsEmpty());
}

}  // namespace
}  // namespace brisklane
