#pragma once

#include <vector>

#include "board/BoardData.h"

namespace brisklane {

// The neighbours that a piece may fall from or to: playable and not behind a wall. noCell otherwise.
Cell FallAbove(const BoardData& board, Cell cell);
Cell FallAboveLeft(const BoardData& board, Cell cell);
Cell FallAboveRight(const BoardData& board, Cell cell);
Cell FallBelow(const BoardData& board, Cell cell);
Cell FallBelowLeft(const BoardData& board, Cell cell);
Cell FallBelowRight(const BoardData& board, Cell cell);

// A piece, or a cell that makes pieces, stands straight above and will fill the cell.
bool FallPossibleFromAboveSq(const BoardData& board, Cell cell);
// Where the cell's piece falls; noCell when it stays. Diagonal falls of one cell alternate between left and right,
// which the board remembers.
Cell CheckIfCanFall(BoardData& board, Cell cell);
// The same through the cell's portal, if it has one.
Cell GetFallTarget(BoardData& board, Cell cell);
bool HasSolidOrPartitionAbove(const BoardData& board, Cell cell);

struct FallStep {
    Cell cell = noCell;
    // Pieces that share a number move at the same time.
    int stepId = 0;
    bool throughPortal = false;
};

struct Fall {
    // Where the piece stood; for a new piece the cell that made it, which is also its first step.
    Cell from = noCell;
    bool created = false;
    std::vector<FallStep> steps;
};

struct FallComputation {
    // In the order in which the pieces began to move; new pieces thus in the order in which they were made.
    std::vector<Fall> falls;
    // Pieces still moved after the last step that is computed: portals lead them in a circle.
    bool stuck = false;
};

bool HasFreeCell(const BoardData& board);
// Lets all pieces fall and refills the board. `board` then holds where everything lands; the same record stands there
// for all new pieces, which are the caller's to make.
// `leftToRight` alternates with every step and is kept from one fall to the next.
FallComputation ComputeFallPaths(BoardData& board, bool& leftToRight);

}  // namespace brisklane
