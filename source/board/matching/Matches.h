#pragma once

#include <span>
#include <vector>

#include "board/BoardData.h"

namespace brisklane {

ItemsTypes GetPowerupFallback(std::span<const DisabledPowerup> disabled, ItemsTypes type);

// The two pieces of the last swap. If possible, a power-up appears in one of their cells.
struct LastSwap {
    bool draggedExists = false;
    int draggedColor = -1;
    // `noCell` if the piece is no longer in a cell.
    Cell dragged = noCell;
    Cell switched = noCell;
};

// Pieces that match, and the power-up that they form.
struct Combine {
    // Column by column from the left, and from top to bottom in each column.
    std::vector<Cell> cells;
    // The power-up that this shape forms, or NONE for three in a row.
    ItemsTypes nextType = ItemsTypes::NONE;
    // The cell where the pieces gather, and the power-up that appears there: NONE if the level has disabled it. Not set
    // if the shape forms no power-up, or if the piece in this cell is already turning into one with at least the same
    // rank.
    std::optional<Cell> formedOn;
    ItemsTypes formed = ItemsTypes::NONE;
};

std::vector<Combine> GetCombine(const BoardData& board, std::span<const DisabledPowerup> disabled = {},
                                const LastSwap& swap = {});

// Returns the pieces that match the one in `cell`, or an empty list if there are fewer than `matches`. Prefers vertical
// lines to horizontal ones, and lines to blocks. With `onlyFalling`, only pieces from the current refill count.
std::vector<Cell> FindMatchesAround(const BoardData& board, Cell cell, FindSeparating separating = FindSeparating::NONE,
                                    int matches = 3, bool onlyFalling = false);
// Returns how many pieces around `cell` would match after a swap of the pieces in `first` and `second`.
int CountMatchesAfterSwap(const BoardData& board, Cell cell, Cell first, Cell second);
// Returns all matches on the board, column by column. Doesn't decide about power-ups.
std::vector<std::vector<Cell>> GetMatches(const BoardData& board, FindSeparating separating = FindSeparating::NONE,
                                          int matches = 3, bool onlyFalling = false);

}  // namespace brisklane
