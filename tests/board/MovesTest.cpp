/*
 * Checks the rules for moves on drawn boards, without a running level. FindMove looks for the best
 * possible move and says what kind it is, TestSwap decides whether a given swap is accepted, and
 * ChooseCombination picks the effect of two pieces meeting. Cells are numbered row by row from the
 * top left.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "board/matching/MoveFinder.h"
#include "board/matching/Swaps.h"
#include "tests/board/BoardDrawing.h"

namespace brisklane {
namespace {

using testing::ElementsAre;

TEST(MoveFinder, PrefersTheBetterMove) {
    struct Case {
        std::initializer_list<std::string_view> board;
        std::optional<MoveKind> kind;
    };
    // Firing a power-up beats a plain match of three, but loses to a move that forms a
    // firecracker. In the last case but one, the lower B can move up into a line of four. That
    // rocket is chosen, although the A's above offer the same explosive as in the case before.
    const Case cases[] = {
        {{"...", "..."}, std::nullopt},
        {{"AA.", "..A"}, MoveKind::Match3},
        {{"AA.A", "....", "...."}, MoveKind::Match3},
        {{"AA.", "..A", "..v"}, MoveKind::PowerupDento},
        {{"A..v", "AAB."}, MoveKind::PowerupDento},
        {{"AA.v", "A.A."}, MoveKind::Firecracker},
        {{"..A..", "AA.AA"}, MoveKind::Rainbow},
        {{"..A.", "AA.A"}, MoveKind::Rocket},
        {{"AA.A", "..A.", "..A."}, MoveKind::Explosive},
        {{"AA.A.", "..A..", "..A..", "...B.", "BB.B.", "..B.."}, MoveKind::Rocket},
        {{"..A..", "AA.AA", "...vv"}, MoveKind::PowerupCombo},
    };
    for (const Case& test : cases) {
        const auto move = FindMove(Draw(test.board));
        SCOPED_TRACE(testing::PrintToString(test.board));
        ASSERT_EQ(move.has_value(), test.kind.has_value());
        // Without a move there is no kind to compare; the assertion above has already made sure
        // that none was expected.
        EXPECT_TRUE(!move || move->kind == *test.kind);
    }
}

TEST(MoveFinder, ReturnsTheMovingPieceAndItsTarget) {
    const auto move = FindMove(Draw({"AA.", "..A"}));
    ASSERT_TRUE(move);
    // The piece in cell 5 moves up into cell 2, next to cells 1 and 0. Rows count downwards, so up
    // is -1.
    EXPECT_THAT(move->items, ElementsAre(1, 0, 5));
    EXPECT_EQ(move->xSq, 2);
    EXPECT_EQ(move->oSq, 5);
    EXPECT_EQ(move->direction, (Coord{0, -1}));
}

TEST(MoveFinder, IgnoresMovesAcrossWallsAndCagedPieces) {
    BoardData board = Draw({"AA.", "..A"});
    // This wall stops swaps, but not falls.
    board[5].swapWallTop = true;
    EXPECT_FALSE(IsMovePossible(board));
    // The wall is removed again so that the cage alone stops the move.
    board[5].swapWallTop = false;
    board[5].type = SquareTypes::WIREBLOCK;
    EXPECT_FALSE(IsMovePossible(board));
    // A board without pieces needs no reshuffle.
    EXPECT_TRUE(IsMovePossible(Draw({"  "})));
}

TEST(Swaps, SwapIsAcceptedIfItHasAnEffect) {
    struct Case {
        std::initializer_list<std::string_view> board;
        Cell from, to;
        bool accepted;
    };
    // A plain swap needs a match. A power-up may be swapped with an ingredient or even into an
    // empty cell, but a rainbow needs something with a colour: it is refused with an ingredient,
    // whichever of the two is dragged.
    const Case cases[] = {
        {{"AA.", "..A"}, 5, 2, true}, {{"AA.", "..B"}, 5, 2, false}, {{"A "}, 0, 1, false},
        {{"v "}, 0, 1, true},         {{"Av"}, 0, 1, true},          {{"iv"}, 0, 1, true},
        {{"is"}, 0, 1, false},        {{"ri"}, 0, 1, false},         {{"ir"}, 0, 1, false},
        {{"rA"}, 0, 1, true},         {{"iA.", ".AA"}, 0, 1, false},
    };
    for (const Case& test : cases) {
        const BoardData board = Draw(test.board);
        EXPECT_EQ(TestSwap(board, test.from, test.to).accepted, test.accepted) << testing::PrintToString(test.board);
        // With the fourth argument true, the swaps refused above are accepted too.
        EXPECT_TRUE(TestSwap(board, test.from, test.to, true).accepted);
    }
    EXPECT_FALSE(TestSwap(Draw({"rB"}), 0, 1, false, false).accepted);
    EXPECT_TRUE(TestSwap(Draw({"rA"}), 0, 1, false, false).accepted);
}

TEST(Swaps, OrderOfCombinationsDecidesWhichPowerupComesFirst) {
    using enum SwapCombination;
    using Piece = ItemsTypes;
    // `switched` is empty if there is no second piece. The flag in the effect is true where the
    // power-up that decides the effect is the switched one: a TNT dragged onto a rainbow gives
    // ChocoRainbow with the flag set. Two explosives set it as well.
    struct Case {
        Piece dragged;
        std::optional<Piece> switched;
        SwapEffect effect;
    };
    const Case cases[] = {
        {Piece::NONE, Piece::NONE, {None}},
        {Piece::NONE, std::nullopt, {None}},
        {Piece::TNT, Piece::RAINBOW, {ChocoRainbow, true}},
        {Piece::RAINBOW, Piece::RAINBOW, {ChocoRainbow}},
        {Piece::RAINBOW, std::nullopt, {ChocoRainbow}},
        {Piece::RAINBOW, Piece::INGREDIENT, {None}},
        {Piece::PROPELLER, Piece::PROPELLER, {FirecrackerAndFirecracker}},
        {Piece::EXPLOSIVE, Piece::PROPELLER, {FirecrackerSwitch, true}},
        {Piece::PROPELLER, Piece::TNT, {TNTSwitch, true}},
        {Piece::EXPLOSIVE, Piece::TNT, {TNTSwitch, true}},
        {Piece::TNT, Piece::TNT, {TNTAndTNT}},
        {Piece::HORIZONTAL_STRIPPED, Piece::VERTICAL_STRIPPED, {StrippedAndStripped}},
        {Piece::INGREDIENT, Piece::VERTICAL_STRIPPED, {SwitchStripped, true}},
        {Piece::EXPLOSIVE, Piece::EXPLOSIVE, {ExplosiveAndExplosive, true}},
        {Piece::VERTICAL_STRIPPED, Piece::EXPLOSIVE, {SwitchExplosive, true}},
        {Piece::DIRECT_COLLECT, Piece::NONE, {None}},
    };
    for (const Case& test : cases)
        EXPECT_EQ(ChooseCombination(test.dragged, test.switched), test.effect)
            << static_cast<int>(test.dragged) << " onto " << static_cast<int>(test.switched.value_or(Piece::EMPTY));
}

}  // namespace
}  // namespace brisklane
