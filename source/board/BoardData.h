#pragma once

#include <algorithm>
#include <array>
#include <bitset>
#include <optional>
#include <vector>

#include "board/BoardTypes.h"
#include "board/CellKinds.h"

namespace brisklane {

// Columns start with 0 at the left, rows with 0 at the top. Pieces fall towards higher rows.
struct Coord {
    int col = 0;
    int row = 0;
    bool operator==(const Coord&) const = default;
};

// A cell's index in the level's tables: col + row * cols.
using Cell = int;
constexpr Cell noCell = -1;
using CellSet = std::bitset<maxCells>;

struct PieceData {
    ItemsTypes currentType = ItemsTypes::NONE;
    ItemsTypes nextType = ItemsTypes::NONE;
    // 0 to 5 for plain pieces, a colour code for ingredients, or -1 if no colour is chosen yet.
    int COLOR = -1;
    // The colour that the creator of the piece asked for, or -1.
    int specifiedCol = -1;
    GenFrom genFrom = GenFrom::ItemGenConfig;
    // True while the piece is being destroyed. It may still be in its cell, and the cascade waits for it.
    bool destroying = false;
    // True for a new piece until it has landed. False for the pieces at the start of a level.
    bool justCreatedItem = false;
    // Extra moves or seconds that the player gets for the piece.
    int plusNVal = 0;
};

struct CellData {
    SquareTypes type = SquareTypes::EMPTY;
    // Copies of a board share their pieces. Among the rules, only the piece generator changes them.
    PieceData* piece = nullptr;
    // The layers that are left, of the obstacle and of the ground below it.
    int blockCount = 0;
    // Hits that haven't reached the cage yet. Each will remove a layer.
    int hitsOnTheWay = 0;
    // Walls that stop falling pieces. The wall below a cell is the `wallTop` of the cell below it.
    bool wallTop = false;
    bool wallLeft = false;
    // Walls that prevent swaps. They include walls that the level lists with the lower or right cell first.
    bool swapWallTop = false;
    bool swapWallLeft = false;
    // The other end of a portal that starts here (`portalExit`) or ends here (`portalEntry`).
    Cell portalExit = noCell;
    Cell portalEntry = noCell;
    bool canGenNewItem = false;
    bool tryFallLeft = true;

    // False for a cage that will still have layers when all hits have reached it, because it keeps its piece.
    bool DestroyWillRemoveItem() const { return !KindOf(type).cagesPiece || blockCount <= hitsOnTheWay; }
};

// The board as plain data, for the rules. The level keeps it up to date. Copying it takes less than a microsecond.
struct BoardData {
    int cols = 0;
    int rows = 0;
    std::array<CellData, maxCells> cells;

    BoardData() = default;
    BoardData(int cols, int rows) : cols(cols), rows(rows) {}

    int Count() const { return cols * rows; }
    bool Contains(Coord at) const { return at.col >= 0 && at.row >= 0 && at.col < cols && at.row < rows; }
    // `noCell` if the position is outside the grid.
    Cell At(int col, int row) const { return Contains({col, row}) ? col + row * cols : noCell; }
    Cell Nearest(int col, int row) const { return std::clamp(col, 0, cols - 1) + std::clamp(row, 0, rows - 1) * cols; }
    Coord Place(Cell cell) const { return {cell % cols, cell / cols}; }
    Cell Next(Cell cell, int colDelta, int rowDelta) const {
        const Coord at = Place(cell);
        return At(at.col + colDelta, at.row + rowDelta);
    }

    CellData& operator[](Cell cell) { return cells[cell]; }
    const CellData& operator[](Cell cell) const { return cells[cell]; }
    // `nullptr` for `noCell` and for empty cells.
    const PieceData* Piece(Cell cell) const { return cell != noCell ? cells[cell].piece : nullptr; }

    bool CanGoInto(Cell cell) const { return cell != noCell && brisklane::CanGoInto(cells[cell].type); }
    bool CanGoOut(Cell cell) const { return cell != noCell && brisklane::CanGoOut(cells[cell].type); }
    // True if no wall prevents a swap between two neighbouring cells.
    bool CanItemMove(Cell from, Cell to) const;
};

}  // namespace brisklane
