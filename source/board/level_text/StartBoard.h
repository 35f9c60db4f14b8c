#pragma once

#include <span>

#include "board/BoardData.h"

namespace brisklane {

// Builds the cells of a level from its text, without pieces. Sets their kinds, layers, walls and portals, and the cells
// where new pieces enter. Objects that cover several cells change the kinds of these cells later.
BoardData BuildBoard(const LevelConfig& level);

// True if new pieces enter at this cell. This is the topmost cell of each column in `itemGenCols` (of all columns if
// the list is empty), unless a portal ends there.
bool SquareCanGenNewItem(const BoardData& board, Cell cell, std::span<const int> itemGenCols);
// Marks the cells where new pieces enter. Set the kinds and portals of all cells first.
void SetNewPieceCells(BoardData& board, std::span<const int> itemGenCols);

}  // namespace brisklane
