#pragma once

#include <vector>

#include "board/BoardData.h"
#include "engine/core/Random.h"

// Functions that select cells of a board. `GetRow`, `GetColumn` and functions with "Items" in their name skip cells
// without a piece.
namespace brisklane {

std::vector<Cell> GetRow(const BoardData& board, int row);
std::vector<Cell> GetColumn(const BoardData& board, int col);
std::vector<Cell> GetRowSquares(const BoardData& board, int row);
std::vector<Cell> GetColumnSquares(const BoardData& board, int col);
std::vector<Cell> GetRowSquaresObstacles(const BoardData& board, int row);
std::vector<Cell> GetColumnSquaresObstacles(const BoardData& board, int col);

// The cells with a piece within `radius` columns and rows of a cell, including the cell itself, row by row.
std::vector<Cell> GetItemsAround(const BoardData& board, Cell cell, int radius);
// All cells within `radius` columns and rows of a cell, except the four corners.
std::vector<Cell> GetSquaresAround(const BoardData& board, Cell cell, int radius);
// In this order: left, right, above, below.
std::vector<Cell> GetSquaresCross(const BoardData& board, Cell cell);
// The direct neighbours whose piece has the given colour, or any colour if `color` is -1. Skips cells in `except`.
std::vector<Cell> GetItemsCross(const BoardData& board, Cell cell, const CellSet& except, int color = -1);

struct Line {
    int first = -1;
    int last = -1;
};
Line GetFirstLastPlayableSqInCol(const BoardData& board, int col);
Line GetFirstLastPlayableSqInRow(const BoardData& board, int row);
// 0 if the column has no cells.
int GetRowForTopmostSquareInCol(const BoardData& board, int col);
// The lowest cell of each column that has cells.
std::vector<Cell> GetBottomRow(const BoardData& board);

// The power-ups that the next hit would fire. Skips those in a cage, unless hits on their way will open it.
std::vector<Cell> GetAllExtaItems(const BoardData& board);
// The plain pieces of a row, except those in a cage and those that are about to turn into something else.
std::vector<Cell> GetItemsAtRow(const BoardData& board, int row);
std::vector<Cell> GetIngredients(const BoardData& board, TargetType goal);
// Up to `count` random plain pieces with a colour in `colors`. Skips pieces that are caged, being destroyed or about to
// turn into something else.
std::vector<Cell> GetRandomItems(const BoardData& board, int count, engine::Random& random,
                                 std::bitset<maxColors> colors = std::bitset<maxColors>().set());
// The first plain piece of this colour, or `noCell`.
Cell GetItemOfColor(const BoardData& board, int color);

using ColorCounts = std::array<int, maxColors>;
// Counts plain pieces only.
ColorCounts CountColors(const BoardData& board);
// If several colours are equally common, returns the one with the lowest number.
int GetMostCommonColor(const ColorCounts& counts);

// All empty cells that take a piece, in the order in which they are filled: column by column, from the bottom up.
std::vector<Cell> GetSquaresToFill(const BoardData& board);
// Picks the cell that a spreading obstacle such as a vine takes over next, or `noCell` if it can't spread.
Cell ChooseThrivingSquare(const BoardData& board, SquareTypes kind, engine::Random& random);

}  // namespace brisklane
