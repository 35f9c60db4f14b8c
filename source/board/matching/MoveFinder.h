#pragma once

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

}  // namespace brisklane
