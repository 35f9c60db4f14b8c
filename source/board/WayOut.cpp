/*
 * Floods the board to find out whether an ingredient can reach a collector. The flood starts at
 * all cells where the ingredient lies or falls in, and spreads along swaps, falls, portals and
 * belts. Then the collectors are checked against the cells it reached. Cells block the way only if
 * their kind ends falls, and walls only if they can't be broken.
 */
#include "board/WayOut.h"

#include "board/Areas.h"
#include "board/level_text/LevelConfig.h"
#include "board/level_text/StartBoard.h"

namespace brisklane {

namespace {

std::vector<Cell> CellsWithIngredient(TargetType ingredient, const LevelConfig& level, const BoardData& board) {
    const auto& cols = level.ingredientCols;
    std::vector<Cell> cells;
    for (Cell cell = 0; cell < board.Count(); ++cell) {
        const ItemEditor& piece = level.levelItems[cell];
        const bool liesThere = piece.type == ItemsTypes::INGREDIENT &&
                               piece.color == static_cast<int>(ingredient) - static_cast<int>(TargetType::INGREDIENT1);
        // An empty `ingredientCols` sets no limit: every cell that generates pieces then counts as
        // a start.
        const bool falls =
            board[cell].canGenNewItem && (cols.empty() || std::ranges::count(cols, board.Place(cell).col) > 0);
        if (liesThere || falls) cells.push_back(cell);
    }
    return cells;
}

// Between which cells no wall stands that lasts.
BoardData LastingWalls(const LevelConfig& level) {
    std::vector<PartitionText> walls = level.partitions;
    std::erase_if(walls, [](const PartitionText& wall) { return wall.breakSteps > 0; });
    BoardData board(level.maxCols, level.maxRows);
    SetPartitions(board, walls);
    return board;
}

// Each cell is handled once, however often it is pushed. That ends the loop, although a belt
// pushes all its parts, including the current one.
CellSet ReachedFrom(std::vector<Cell> cells, const LevelConfig& level, const BoardData& board) {
    const BoardData walls = LastingWalls(level);
    const auto isFree = [&](Cell cell) { return cell != noCell && !KindOf(board[cell].type).endsFalls; };
    CellSet reached;
    while (!cells.empty()) {
        const Cell cell = cells.back();
        cells.pop_back();
        if (reached[cell]) continue;
        reached.set(cell);
        // Belts come before the test for free cells, because they also lead over holes, from which
        // nothing can fall or be swapped.
        for (const ConveyorText& belt : level.conveyors)
            if (std::ranges::count(belt.parts, board.Place(cell), &ConveyorPart::at) > 0)
                for (const ConveyorPart& part : belt.parts) cells.push_back(board.At(part.at.col, part.at.row));
        if (!isFree(cell)) continue;  // a belt leads over this hole
        for (const Cell beside : GetSquaresCross(board, cell))
            if (isFree(beside) && walls.CanItemMove(cell, beside)) cells.push_back(beside);
        for (const Cell below : {board.Next(cell, -1, 1), board.Next(cell, 1, 1), board[cell].portalExit})
            if (isFree(below)) cells.push_back(below);
    }
    return reached;
}

}  // namespace

bool HasWayOut(TargetType ingredient, bool fromGenerator, const LevelConfig& level, const BoardData& board) {
    CellSet reached = ReachedFrom(CellsWithIngredient(ingredient, level, board), level, board);
    // With every cell set, all it takes is a collector on an existing cell. Without collectors the
    // result is still false.
    if (fromGenerator) reached.set();
    return std::ranges::any_of(level.collectors, [&](Cell collector) {
        return reached[collector] && board[collector].type != SquareTypes::NONE;
    });
}

}  // namespace brisklane
