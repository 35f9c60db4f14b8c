#pragma once

#include <boost/container/small_vector.hpp>
#include <vector>

#include "board/BoardData.h"

namespace brisklane {

// The neighbouring cell from or to which a piece can fall. `noCell` if a wall, a hole, a rock or the edge of the board
// is in the way. The cell may be occupied, or closed by an obstacle.
Cell FallAbove(const BoardData& board, Cell cell);
Cell FallAboveLeft(const BoardData& board, Cell cell);
Cell FallAboveRight(const BoardData& board, Cell cell);
Cell FallBelow(const BoardData& board, Cell cell);
Cell FallBelowLeft(const BoardData& board, Cell cell);
Cell FallBelowRight(const BoardData& board, Cell cell);

bool FallPossibleFromAboveSq(const BoardData& board, Cell cell);
// Returns the cell into which a piece falls, or `noCell` if it stays. If a piece can fall diagonally to both sides, the
// cell alternates between left and right, and remembers this in `board`.
Cell CheckIfCanFall(BoardData& board, Cell cell);
// Like `CheckIfCanFall`, but pieces in the entry of a portal only fall through it.
Cell GetFallTarget(BoardData& board, Cell cell);
bool HasSolidOrPartitionAbove(const BoardData& board, Cell cell);

struct FallStep {
    Cell cell = noCell;
    // Steps with the same number happen at the same time.
    int stepId = 0;
    bool throughPortal = false;
};

struct Fall {
    explicit Fall(Cell from) : from(from) {}

    // The cell in which the piece was. For a new piece, the cell where it enters the board, which is also its first
    // step.
    Cell from;
    bool created = false;
    boost::container::small_vector<FallStep, 4> steps;
};

struct FallComputation {
    // In the order in which the pieces start to move. New pieces are thus in the order in which they are created.
    std::vector<Fall> falls;
    // True if pieces were still moving after the last step, because portals form a loop.
    bool stuck = false;
};

bool HasFreeCell(const BoardData& board);
// Lets all pieces fall, and refills the board. Afterwards `board` shows where everything lands. All new pieces share
// one placeholder there, and the caller must create the real pieces.
// `leftToRight` alternates with every step. Keep its value for the next fall.
FallComputation ComputeFallPaths(BoardData& board, bool& leftToRight);

}  // namespace brisklane
