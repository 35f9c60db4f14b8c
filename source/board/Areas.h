#pragma once

#include <vector>

#include "board/BoardData.h"
#include "engine/core/Random.h"

// Rows, columns and areas of the board. Operations named after items leave out cells without a piece.
namespace brisklane {

std::vector<Cell> GetRow(const BoardData& board, int row);
std::vector<Cell> GetColumn(const BoardData& board, int col);
std::vector<Cell> GetRowSquares(const BoardData& board, int row);
std::vector<Cell> GetColumnSquares(const BoardData& board, int col);
std::vector<Cell> GetRowSquaresObstacles(const BoardData& board, int row);
std::vector<Cell> GetColumnSquaresObstacles(const BoardData& board, int col);

// The pieces of the block around a cell, which reaches `radius` cells to each side: row by row, the centre included.
std::vector<Cell> GetItemsAround(const BoardData& board, Cell cell, int radius);
// All cells of the same block but for its four corners.
std::vector<Cell> GetSquaresAround(const BoardData& board, Cell cell, int radius);
// The neighbours of a cell: left, right, above, below.
std::vector<Cell> GetSquaresCross(const BoardData& board, Cell cell);
// The pieces on these neighbours, of one colour or of any with -1.
std::vector<Cell> GetItemsCross(const BoardData& board, Cell cell, const CellSet& except, int color = -1);

struct Line {
    int first = -1;
    int last = -1;
};
Line GetFirstLastPlayableSqInCol(const BoardData& board, int col);
Line GetFirstLastPlayableSqInRow(const BoardData& board, int row);
// 0 for a column without cells.
int GetRowForTopmostSquareInCol(const BoardData& board, int col);
// The lowest cell of every column that has one.
std::vector<Cell> GetBottomRow(const BoardData& board);

// Power-ups that a hit would remove.
std::vector<Cell> GetAllExtaItems(const BoardData& board);
// The plain pieces of a row that are about to become nothing else and can be taken.
std::vector<Cell> GetItemsAtRow(const BoardData& board, int row);
std::vector<Cell> GetIngredients(const BoardData& board, TargetType goal);
// Up to `count` plain free pieces by chance, of colours in `colors` only.
std::vector<Cell> GetRandomItems(const BoardData& board, int count, engine::Random& random,
                                 std::bitset<maxColors> colors = std::bitset<maxColors>().set());
// noCell when there is none.
Cell GetItemOfColor(const BoardData& board, int color);

using ColorCounts = std::array<int, maxColors>;
// The plain pieces on the board by colour.
ColorCounts CountColors(const BoardData& board);
// Of several that are equally common, the lowest.
int GetMostCommonColor(const ColorCounts& counts);

// Cells that wait for a piece, in the order in which they get one: column by column, each from its bottom.
std::vector<Cell> GetSquaresToFill(const BoardData& board);
// Where cells of a kind that thrives spread after a move; noCell when they cannot.
Cell ChooseThrivingSquare(const BoardData& board, SquareTypes kind, engine::Random& random);

}  // namespace brisklane
