#pragma once

#include <deque>
#include <initializer_list>
#include <map>
#include <string>

#include "board/BoardData.h"

namespace brisklane {

// Creates a piece for a board without a level. It is never destroyed.
inline PieceData* MakePiece(const PieceData& piece = {}) {
    static std::deque<PieceData> pieces;
    return &pieces.emplace_back(piece);
}

// Draws a board from text, with one string per row:
//   A to F   plain pieces of colours 0 to 5
//   .        a plain piece that matches no other
//   v h      vertical and horizontal rocket
//   e p t r  bomb, propeller, TNT, pinwheel
//   i s      ingredient, special piece
//   X        a stone
//   #        a hole
// A space is an empty cell.
inline BoardData Draw(std::initializer_list<std::string_view> rows) {
    static const std::map<char, ItemsTypes> types = {
        {'v', ItemsTypes::VERTICAL_STRIPPED}, {'h', ItemsTypes::HORIZONTAL_STRIPPED},
        {'e', ItemsTypes::EXPLOSIVE},         {'r', ItemsTypes::RAINBOW},
        {'p', ItemsTypes::PROPELLER},         {'t', ItemsTypes::TNT},
        {'i', ItemsTypes::INGREDIENT},        {'s', ItemsTypes::SPECIAL}};

    BoardData board(static_cast<int>(rows.begin()->size()), static_cast<int>(rows.size()));
    Cell cell = 0;
    for (std::string_view row : rows)
        for (char drawn : row) {
            CellData& at = board[cell];
            if (drawn == '#')
                at.type = SquareTypes::NONE;
            else if (drawn == 'X')
                at.type = SquareTypes::SOLIDBLOCK;
            else if (drawn == '.')
                at.piece = MakePiece({.COLOR = 100 + cell});
            else if (drawn >= 'A' && drawn <= 'F')
                at.piece = MakePiece({.COLOR = drawn - 'A'});
            else if (drawn != ' ')
                at.piece = MakePiece({.currentType = types.at(drawn), .COLOR = 0});
            ++cell;
        }
    return board;
}

// The pieces of a board as text, with the letters of `Draw`. A star is a new piece without a colour.
inline std::vector<std::string> Show(const BoardData& board) {
    std::vector<std::string> rows;
    for (int row = 0; row < board.rows; ++row) {
        rows.emplace_back();
        for (int col = 0; col < board.cols; ++col) {
            const Cell cell = board.At(col, row);
            const PieceData* piece = board.Piece(cell);
            if (piece)
                rows.back() += piece->currentType != ItemsTypes::NONE
                                   ? "?vheripts??"[static_cast<int>(piece->currentType)]
                               : piece->COLOR < 0         ? '*'
                               : piece->COLOR < maxColors ? static_cast<char>('A' + piece->COLOR)
                                                          : '.';
            else
                rows.back() += board[cell].type == SquareTypes::NONE         ? '#'
                               : board[cell].type == SquareTypes::SOLIDBLOCK ? 'X'
                                                                             : ' ';
        }
    }
    return rows;
}

}  // namespace brisklane
