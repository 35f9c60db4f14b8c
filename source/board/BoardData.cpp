/*
 * Checks swaps against walls, which are stored in the lower or right cell, hence the one with the
 * higher index.
 */
#include "board/BoardData.h"

namespace brisklane {

bool BoardData::CanItemMove(Cell from, Cell to) const {
    const Cell first = std::min(from, to);
    const Cell second = std::max(from, to);
    if (Next(second, 0, -1) == first) return !cells[second].swapWallTop;
    if (Next(second, -1, 0) == first) return !cells[second].swapWallLeft;
    return true;
}

}  // namespace brisklane
