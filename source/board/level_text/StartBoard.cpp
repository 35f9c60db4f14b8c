/*
 * Turns a parsed level into a board. Each cell first gets its ground and obstacle, then walls and
 * portals are set. The cells for new pieces are marked last, because that choice depends on the
 * finished kinds and portals.
 */
#include "board/level_text/StartBoard.h"

#include "board/Areas.h"
#include "board/level_text/LevelConfig.h"

namespace brisklane {

namespace {

void SetSquare(CellData& cell, const SquareBlocks& text) {
    const CellKind& ground = KindOf(text.block);
    // With another kind of block, the cell stays as the board created it.
    if (ground.placement != CellKind::Placement::AsGround) return;
    cell.blockCount = ground.layers;
    cell.type = ground.becomes != SquareTypes::NONE ? ground.becomes : ground.type;

    const CellKind& obstacle = KindOf(text.obstacle);
    if (text.block == SquareTypes::NONE || obstacle.placement != CellKind::Placement::OnGround) return;
    cell.type = text.obstacle;
    // The layers of the obstacle are added to those of its ground. With `defaultLayers`, `nLayer`
    // counts from zero: ground with 1 layer and `nLayer` 2 give 4.
    cell.blockCount += obstacle.defaultLayers ? text.nLayer + 1 : obstacle.layers;
}

}  // namespace

BoardData BuildBoard(const LevelConfig& level) {
    BoardData board(level.maxCols, level.maxRows);
    for (Cell cell = 0; cell < board.Count(); ++cell) SetSquare(board[cell], level.levelSquares[cell]);
    SetPartitions(board, level.partitions);
    SetPortals(board, level.portals);
    SetNewPieceCells(board, level.itemGenCols);
    return board;
}

bool SquareCanGenNewItem(const BoardData& board, Cell cell, std::span<const int> itemGenCols) {
    const Coord at = board.Place(cell);
    if (board[cell].portalEntry != noCell) return false;
    if (!itemGenCols.empty() && std::ranges::find(itemGenCols, at.col) == itemGenCols.end()) return false;
    return at.row == GetRowForTopmostSquareInCol(board, at.col);
}

void SetNewPieceCells(BoardData& board, std::span<const int> itemGenCols) {
    for (Cell cell = 0; cell < board.Count(); ++cell)
        board[cell].canGenNewItem = SquareCanGenNewItem(board, cell, itemGenCols);
}

}  // namespace brisklane
