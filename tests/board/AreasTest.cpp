/*
 * Checks the functions that pick cells from a board, on small boards drawn as text. Cells are
 * numbered row by row from the top left, so on a board of five columns cell 12 is the middle of
 * the third row. Where the order of the result matters to callers it is compared exactly; random
 * picks are compared as sets or sizes.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "board/Areas.h"
#include "tests/board/BoardDrawing.h"

namespace brisklane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

TEST(Areas, OnlyGetSquaresAroundLeavesOutTheCorners) {
    const BoardData board = Draw({"AAAAA", "AAAAA", "AA AA", "AAAAA", "AAAA#"});
    EXPECT_THAT(GetSquaresAround(board, 12, 0), IsEmpty());
    EXPECT_THAT(GetSquaresAround(board, 12, 1), ElementsAre(7, 11, 12, 13, 17));
    // Of the 25 cells the four corners are left out, one of which is the hole. The line below
    // keeps the corners but needs a piece, so it loses only the empty cell and the hole: 23.
    EXPECT_THAT(GetSquaresAround(board, 12, 2), SizeIs(21));
    EXPECT_THAT(GetItemsAround(board, 12, 2), SizeIs(23));
    EXPECT_THAT(GetItemsAround(board, 0, 1), ElementsAre(0, 1, 5, 6));
    EXPECT_THAT(GetSquaresCross(board, 0), ElementsAre(1, 5));
    // The neighbours of 7 are 6, 8, 12 and 2. Cell 8 is excluded by the set, and 12 has no piece.
    EXPECT_THAT(GetItemsCross(board, 7, CellSet().set(8)), ElementsAre(6, 2));
}

TEST(Areas, HolesAtTheEdgeDoNotCountAsPlayableCells) {
    const BoardData board = Draw({"##A", "#AA", "#A#"});
    EXPECT_THAT(GetBottomRow(board), ElementsAre(7, 5));
    // A column of nothing but holes gives row 0 here, but -1 as its last playable cell below.
    // Callers can't tell from row 0 alone that the column is unusable.
    EXPECT_EQ(GetRowForTopmostSquareInCol(board, 0), 0);
    EXPECT_EQ(GetRowForTopmostSquareInCol(board, 1), 1);
    EXPECT_EQ(GetFirstLastPlayableSqInCol(board, 0).last, -1);
    EXPECT_EQ(GetFirstLastPlayableSqInRow(board, 1).first, 1);
    // The 7 is a row number beyond the board, not the cell 7, which has a piece.
    EXPECT_THAT(GetRow(board, 7), IsEmpty());
}

TEST(Areas, RandomItemsAreDifferentFreePlainPieces) {
    BoardData board = Draw({"ABvA", "A iC"});
    board[0].type = SquareTypes::WIREBLOCK;
    board[1].piece->nextType = ItemsTypes::TNT;
    engine::Random random;
    // Cell 0 is blocked, 1 is about to become TNT, 2 and 6 hold special kinds and 5 is empty. That
    // leaves three, even though nine are requested.
    EXPECT_THAT(GetRandomItems(board, 9, random), UnorderedElementsAre(3, 4, 7));
    // Each bit of the mask allows one colour. The bits 0 and 1 allow A and B, so the C in cell 7
    // drops out.
    EXPECT_THAT(GetRandomItems(board, 9, random, 0b011), UnorderedElementsAre(3, 4));
    EXPECT_THAT(GetRandomItems(board, 1, random), SizeIs(1));
    EXPECT_THAT(GetRandomItems(board, -1, random), IsEmpty());
}

TEST(Areas, LowestOfEquallyCommonColoursWins) {
    EXPECT_EQ(GetMostCommonColor({3, 5, 5}), 1);
    EXPECT_EQ(GetMostCommonColor({}), 0);
}

TEST(BoardTypes, OldNamesAreKnownAndOthersRefused) {
    EXPECT_EQ(GetTypeFromStr("PACKAGE"), ItemsTypes::EXPLOSIVE);
    EXPECT_EQ(GetTypeFromStr("EXPLOSIVE"), ItemsTypes::EXPLOSIVE);
    EXPECT_EQ(GetTargetTypeFromStr("PWR_BOMB"), TargetType::PWR_RAINBOW);
    EXPECT_EQ(static_cast<int>(GetTargetTypeFromStr("LO_SHRINKING_OBSTACLE_PWRUP")), 52);
    EXPECT_ANY_THROW(GetTypeFromStr("package"));
    EXPECT_EQ(GetTypeAndColorFromSaveCode(GetSaveCode(ItemsTypes::TNT, 5)).type, static_cast<int>(ItemsTypes::TNT));
    EXPECT_EQ(GetTypeAndColorFromSaveCode(-1).color, 7);
}

TEST(Areas, ColumnsAreFilledFromTheBottom) {
    BoardData board = Draw({"  #", "A X", "   "});
    // Columns go from left to right, each from its lowest cell upwards. The piece in cell 3 is
    // passed over, so cell 0 follows 6.
    EXPECT_THAT(GetSquaresToFill(board), ElementsAre(6, 0, 7, 4, 1, 8));
}

TEST(Areas, VinesReplaceOnlyPlainPieces) {
    engine::Random random;
    BoardData board = Draw({" v ", "iXA", " s "});
    board[4].type = SquareTypes::THRIVING;
    EXPECT_EQ(ChooseThrivingSquare(board, SquareTypes::THRIVING, random), 5);
    // The plain piece in cell 5 was the only candidate. With this value it no longer counts as
    // plain, and nothing is left to choose.
    board[5].piece->plusNVal = 5;
    EXPECT_EQ(ChooseThrivingSquare(board, SquareTypes::THRIVING, random), noCell);
}

}  // namespace
}  // namespace brisklane
