#pragma once

#include <vector>

#include "board/BoardData.h"

namespace brisklane {

// In the order in which a hint prefers them.
BOOST_DEFINE_ENUM_CLASS(MoveKind, PowerupCombo, Rainbow, Rocket, Explosive, Firecracker, PowerupDento, Match3)

// A move that the player can make.
struct PossibleMove {
    MoveKind kind = MoveKind::Match3;
    // The matching pieces, then the one that moves.
    std::vector<Cell> items;
    // Where the moving piece goes and stands; noCell for moves of power-ups.
    Cell xSq = noCell;
    Cell oSq = noCell;
    // Towards the cell: (1, 0) is right, (0, 1) is down. (0, 0) for a lone power-up.
    Coord direction;
};

// The best move, or none. A board without pieces has none: ask HasPieces first where that counts as playable.
std::optional<PossibleMove> FindMove(const BoardData& board);
bool HasPieces(const BoardData& board);
inline bool IsMovePossible(const BoardData& board) { return !HasPieces(board) || FindMove(board); }

}  // namespace brisklane
