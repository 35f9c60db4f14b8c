#pragma once

#include <span>

#include "board/BoardData.h"

namespace brisklane {

// The cells of a level as its text describes them, without pieces: kinds, layers, walls, portals and the cells where
// new pieces enter. The board objects that cover cells add their own kinds later.
BoardData BuildBoard(const LevelConfig& level);

// New pieces enter at the topmost cell of a column, if the level lists the column or none, unless a portal ends there.
bool SquareCanGenNewItem(const BoardData& board, Cell cell, std::span<const int> itemGenCols);
// Marks the cells at which new pieces enter. The kinds and portals of the board must stand already.
void SetNewPieceCells(BoardData& board, std::span<const int> itemGenCols);

}  // namespace brisklane
