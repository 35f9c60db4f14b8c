#pragma once

#include <span>
#include <vector>

#include "board/BoardData.h"

namespace brisklane {

ItemsTypes GetPowerupFallback(std::span<const DisabledPowerup> disabled, ItemsTypes type);

// The two pieces of the last swap, while they exist. A power-up forms on one of them when it can.
struct LastSwap {
    bool draggedExists = false;
    int draggedColor = -1;
    // noCell when the piece stands on no cell any more.
    Cell dragged = noCell;
    Cell switched = noCell;
};

// Pieces that go together, and the power-up that they leave behind.
struct Combine {
    // Column by column from the left, each from the top.
    std::vector<Cell> cells;
    // The power-up of the shape; NONE for three in a row.
    ItemsTypes nextType = ItemsTypes::NONE;
    // Set when the shape forms a power-up: the cell towards which its pieces gather and what appears there. NONE when
    // the level disabled it. Not set when the piece there already turns into something at least as high.
    std::optional<Cell> formedOn;
    ItemsTypes formed = ItemsTypes::NONE;
};

// All matches of the board, with the power-ups they form.
std::vector<Combine> GetCombine(const BoardData& board, std::span<const DisabledPowerup> disabled = {},
                                const LastSwap& swap = {});

// The pieces in line or in a block with the piece of one cell, or none when they are fewer than `matches`. A vertical
// line wins over a horizontal one, a line over a block. With `onlyFalling`, only pieces made by the refill count.
std::vector<Cell> FindMatchesAround(const BoardData& board, Cell cell, FindSeparating separating = FindSeparating::NONE,
                                    int matches = 3, bool onlyFalling = false);
// How many they would be if two cells exchanged their pieces.
int CountMatchesAfterSwap(const BoardData& board, Cell cell, Cell first, Cell second);
// Every match of the board once, column by column. Decides no power-ups.
std::vector<std::vector<Cell>> GetMatches(const BoardData& board, FindSeparating separating = FindSeparating::NONE,
                                          int matches = 3, bool onlyFalling = false);

}  // namespace brisklane
