#pragma once

#include <span>
#include <vector>

#include "board/BoardData.h"

namespace brisklane {

// In the order in which hints prefer them.
BOOST_DEFINE_ENUM_CLASS(MoveKind, PowerupCombo, Rainbow, Rocket, Explosive, Firecracker, PowerupDento, Match3)

struct PossibleMove {
    MoveKind kind = MoveKind::Match3;
    // The matching pieces, followed by the one that moves.
    std::vector<Cell> items;
    // The cells to which (`xSq`) and from which (`oSq`) the piece moves, or `noCell` if a power-up is used.
    Cell xSq = noCell;
    Cell oSq = noCell;
    // The direction of the move: (1, 0) is right, (0, 1) is down. (0, 0) if a single power-up is fired.
    Coord direction;
};

// Returns the best move, or `nullopt` if there is none. Check `HasPieces` first if an empty board should count as
// playable.
std::optional<PossibleMove> FindMove(const BoardData& board);
bool HasPieces(const BoardData& board);
inline bool IsMovePossible(const BoardData& board) { return !HasPieces(board) || FindMove(board); }

// Finds moves that match pieces of the same colour. Searches the whole board at once.
class PatternSearch {
public:
    explicit PatternSearch(const BoardData& board);
    // Returns the cells into which a piece can move from the offset `from` so that it matches those at all offsets in
    // `matching`. Offsets reach up to two cells. The set has the cells in another order than the board: column by
    // column, see `CellAt`. It may lack those from the place `end` on.
    CellSet Find(Coord from, std::span<const Coord> matching, std::size_t end = maxCells) const;
    Cell CellAt(int place) const { return place / board.rows + place % board.rows * board.cols; }

private:
    const BoardData& board;
    // By offset, column and row from -2 to 2: for each cell, one bit for the colour of the plain piece at this offset.
    std::array<std::array<std::bitset<maxCells * maxColors>, 5>, 5> around;
};

}  // namespace brisklane
