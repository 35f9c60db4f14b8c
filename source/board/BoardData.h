#pragma once

#include <algorithm>
#include <array>
#include <bitset>
#include <optional>
#include <vector>

#include "board/BoardTypes.h"
#include "board/CellKinds.h"

namespace brisklane {

// Columns from 0 at the left, rows from 0 at the top. Pieces fall towards larger rows.
struct Coord {
    int col = 0;
    int row = 0;
    bool operator==(const Coord&) const = default;
};

// A cell is its place in the level's tables: col + row * cols.
using Cell = int;
constexpr Cell noCell = -1;
using CellSet = std::bitset<maxCells>;

// What a piece is to the rules.
struct PieceData {
    ItemsTypes currentType = ItemsTypes::NONE;
    // What it turns into next; NONE when nothing is pending.
    ItemsTypes nextType = ItemsTypes::NONE;
    // 0 to 5, an ingredient's colour code, or -1 while none is chosen.
    int COLOR = -1;
    // The colour its creator asked for; -1 for none.
    int specifiedCol = -1;
    GenFrom genFrom = GenFrom::ItemGenConfig;
    // In the hands of its destruction, perhaps still in its cell: the cascade waits for it.
    bool destroying = false;
    // Made by the refill and not yet landed.
    bool justCreatedItem = false;
    // Extra moves or seconds that it carries; 0 for none.
    int plusNVal = 0;
};

struct CellData {
    SquareTypes type = SquareTypes::EMPTY;
    // Copies of a board share the pieces. Only the generator of new pieces changes them.
    PieceData* piece = nullptr;
    // Standing obstacle layers.
    int blockCount = 0;
    // Hits on their way to a cage: each takes a layer when it arrives.
    int hitsOnTheWay = 0;
    // Walls that pieces meet when they fall; the bottom wall is the lower neighbour's top wall.
    bool wallTop = false;
    bool wallLeft = false;
    // Walls that swaps meet: also those that a level lists with the lower or right cell first.
    bool swapWallTop = false;
    bool swapWallLeft = false;
    // The other end of the portal that starts (exit) or ends (entry) here.
    Cell portalExit = noCell;
    Cell portalEntry = noCell;
    // New pieces enter the board here.
    bool canGenNewItem = false;
    // The diagonal that a piece on this cell tries first.
    bool tryFallLeft = true;

    // False for a cage that will still have layers when all those hits have arrived: it keeps its piece.
    bool DestroyWillRemoveItem() const { return !KindOf(type).cagesPiece || blockCount <= hitsOnTheWay; }
};

// The board as plain data, for the rules. The level keeps it beside its squares; a copy costs less than a microsecond.
struct BoardData {
    int cols = 0;
    int rows = 0;
    std::array<CellData, maxCells> cells;

    BoardData() = default;
    BoardData(int cols, int rows) : cols(cols), rows(rows) {}

    int Count() const { return cols * rows; }
    bool Contains(Coord at) const { return at.col >= 0 && at.row >= 0 && at.col < cols && at.row < rows; }
    // noCell outside the grid.
    Cell At(int col, int row) const { return Contains({col, row}) ? col + row * cols : noCell; }
    // The nearest cell of the grid.
    Cell Nearest(int col, int row) const { return std::clamp(col, 0, cols - 1) + std::clamp(row, 0, rows - 1) * cols; }
    Coord Place(Cell cell) const { return {cell % cols, cell / cols}; }
    Cell Next(Cell cell, int colDelta, int rowDelta) const {
        const Coord at = Place(cell);
        return At(at.col + colDelta, at.row + rowDelta);
    }

    CellData& operator[](Cell cell) { return cells[cell]; }
    const CellData& operator[](Cell cell) const { return cells[cell]; }
    // The piece on the cell; nullptr for noCell or an empty one.
    const PieceData* Piece(Cell cell) const { return cell != noCell ? cells[cell].piece : nullptr; }

    bool CanGoInto(Cell cell) const { return cell != noCell && brisklane::CanGoInto(cells[cell].type); }
    bool CanGoOut(Cell cell) const { return cell != noCell && brisklane::CanGoOut(cells[cell].type); }
    // No wall keeps two neighbouring pieces from swapping.
    bool CanItemMove(Cell from, Cell to) const;
};

}  // namespace brisklane
