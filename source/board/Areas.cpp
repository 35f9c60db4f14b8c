/*
 * Answers questions about which cells of a board fit some condition, without changing the board.
 * Most functions start with a list of cells from a row, a column, a block around a cell or the
 * whole grid, then drop those that fail a test and keep the order of the rest. Positions outside
 * the grid are left out, so a row or column that doesn't exist gives an empty list. The random
 * choices draw from the generator that the caller passes in.
 */
#include "board/Areas.h"

#include <cstdlib>
#include <numeric>

namespace brisklane {

namespace {

using Cells = std::vector<Cell>;

// The cells within `radius` columns and rows of `centre` that pass the `keep` test, row by row.
template <class Keep>
Cells Block(const BoardData& board, Cell centre, int radius, Keep keep) {
    Cells cells;
    // Limit the radius to keep the loops short: this already covers the whole board.
    radius = std::min(radius, maxCells);
    for (int row = -radius; row <= radius; ++row)
        for (int col = -radius; col <= radius; ++col) {
            // Offsets outside the grid give `noCell`, so a block at an edge is cut off there
            // instead of wrapping into the next row.
            const Cell cell = board.Next(centre, col, row);
            if (cell != noCell && keep(cell, std::abs(col) == radius && std::abs(row) == radius)) cells.push_back(cell);
        }
    return cells;
}

template <class Keep>
Cells Select(Cells cells, Keep keep) {
    std::erase_if(cells, [&](Cell cell) { return !keep(cell); });
    return cells;
}

// Indices ascend row by row from the top left, so a caller that takes the first match gets the
// topmost one, and the leftmost within that row.
Cells AllSquares(const BoardData& board) {
    Cells cells(board.Count());
    std::iota(cells.begin(), cells.end(), 0);
    return cells;
}

template <class Test>
Cells SelectPieces(const BoardData& board, Cells cells, Test test) {
    return Select(std::move(cells), [&](Cell cell) {
        // This is null for an empty cell, which therefore drops out here, and `test` can rely on
        // getting a piece.
        const PieceData* piece = board.Piece(cell);
        return piece && test(*piece, cell);
    });
}

bool AnyPiece(const PieceData&, Cell) { return true; }

// `CanGoOut` judges only the type of the cell. Unlike in `GetAllExtaItems`, hits on their way to a
// cage make no difference.
bool IsPlainAndFree(const BoardData& board, const PieceData& piece, Cell cell) {
    return piece.currentType == ItemsTypes::NONE && piece.nextType == ItemsTypes::NONE && board.CanGoOut(cell);
}

// Returns places in the list. They equal row or column numbers only because the list starts at 0
// and has no gaps. For the types NONE, EMPTY, EMPTY, NONE the result is 1 and 2. NONE cells
// between the two ends don't matter, and without a playable cell both stay -1.
Line GetPlayable(const BoardData& board, const Cells& line) {
    Line playable;
    for (int place = 0; place < static_cast<int>(line.size()); ++place) {
        if (board[line[place]].type == SquareTypes::NONE) continue;
        if (playable.first < 0) playable.first = place;
        playable.last = place;
    }
    return playable;
}

}  // namespace

Cells GetRowSquares(const BoardData& board, int row) {
    Cells cells;
    for (int col = 0; col < board.cols; ++col)
        if (const Cell cell = board.At(col, row); cell != noCell) cells.push_back(cell);
    return cells;
}

Cells GetColumnSquares(const BoardData& board, int col) {
    Cells cells;
    for (int row = 0; row < board.rows; ++row)
        if (const Cell cell = board.At(col, row); cell != noCell) cells.push_back(cell);
    return cells;
}

Cells GetRow(const BoardData& board, int row) { return SelectPieces(board, GetRowSquares(board, row), AnyPiece); }
Cells GetColumn(const BoardData& board, int col) { return SelectPieces(board, GetColumnSquares(board, col), AnyPiece); }

Cells GetRowSquaresObstacles(const BoardData& board, int row) {
    return Select(GetRowSquares(board, row), [&](Cell cell) { return IsHaveDestroybleObstacle(board[cell].type); });
}

Cells GetColumnSquaresObstacles(const BoardData& board, int col) {
    return Select(GetColumnSquares(board, col), [&](Cell cell) { return IsHaveDestroybleObstacle(board[cell].type); });
}

Cells GetItemsAround(const BoardData& board, Cell cell, int radius) {
    return Block(board, cell, radius, [&](Cell around, bool) { return board[around].piece; });
}

Cells GetSquaresAround(const BoardData& board, Cell cell, int radius) {
    // Radius 1 leaves the cell and its four neighbours, radius 2 up to 21 cells (25 - 4). With
    // radius 0 the cell counts as a corner itself, so the result is empty.
    return Block(board, cell, radius, [](Cell, bool corner) { return !corner; });
}

Cells GetSquaresCross(const BoardData& board, Cell cell) {
    return Select({board.Next(cell, -1, 0), board.Next(cell, 1, 0), board.Next(cell, 0, -1), board.Next(cell, 0, 1)},
                  [](Cell next) { return next != noCell; });
}

Cells GetItemsCross(const BoardData& board, Cell cell, const CellSet& except, int color) {
    return SelectPieces(board, GetSquaresCross(board, cell), [&](const PieceData& piece, Cell at) {
        // Pieces without a colour also have -1, so they can't be asked for separately: -1 accepts
        // every colour.
        return !except[at] && (color == -1 || piece.COLOR == color);
    });
}

Line GetFirstLastPlayableSqInCol(const BoardData& board, int col) {
    return GetPlayable(board, GetColumnSquares(board, col));
}

Line GetFirstLastPlayableSqInRow(const BoardData& board, int row) {
    return GetPlayable(board, GetRowSquares(board, row));
}

int GetRowForTopmostSquareInCol(const BoardData& board, int col) {
    // A column without playable cells has -1 here, which becomes 0. Callers can't tell it from a
    // column that starts in row 0.
    return std::max(GetFirstLastPlayableSqInCol(board, col).first, 0);
}

Cells GetBottomRow(const BoardData& board) {
    Cells cells;
    for (int col = 0; col < board.cols; ++col)
        if (const int row = GetFirstLastPlayableSqInCol(board, col).last; row >= 0) cells.push_back(board.At(col, row));
    return cells;
}

Cells GetAllExtaItems(const BoardData& board) {
    return SelectPieces(board, AllSquares(board), [&](const PieceData& piece, Cell cell) {
        // A caged power-up with 2 layers left and 1 hit on its way is skipped. With 2 hits on
        // their way it is included.
        return IsTypePowerup(piece.currentType) && board[cell].DestroyWillRemoveItem();
    });
}

Cells GetItemsAtRow(const BoardData& board, int row) {
    return SelectPieces(board, GetRowSquares(board, row),
                        [&](const PieceData& piece, Cell cell) { return IsPlainAndFree(board, piece, cell); });
}

Cells GetIngredients(const BoardData& board, TargetType goal) {
    return SelectPieces(board, AllSquares(board), [&](const PieceData& piece, Cell) {
        return piece.currentType == ItemsTypes::INGREDIENT && piece.COLOR == GetIngredientColor(goal);
    });
}

Cells GetRandomItems(const BoardData& board, int count, engine::Random& random, std::bitset<maxColors> colors) {
    const Cells candidates = SelectPieces(board, AllSquares(board), [&](const PieceData& piece, Cell cell) {
        // Colours outside the range of the set pass without a lookup, because they have no bit in
        // it. So pieces without a colour can be chosen whatever `colors` says.
        const bool wanted = piece.COLOR < 0 || piece.COLOR >= maxColors || colors[piece.COLOR];
        return wanted && !piece.destroying && IsPlainAndFree(board, piece, cell);
    });
    // Without this limit the loop below would never end when there are too few candidates, since
    // it rejects repeated cells.
    count = std::min(count, static_cast<int>(candidates.size()));

    Cells chosen;
    while (static_cast<int>(chosen.size()) < count) {
        const Cell cell = PickAny(random, candidates);
        if (std::ranges::find(chosen, cell) == chosen.end()) chosen.push_back(cell);
    }
    return chosen;
}

Cell GetItemOfColor(const BoardData& board, int color) {
    // Looks only at type and colour, so the piece may be caged, breaking or about to change.
    const Cells cells = SelectPieces(board, AllSquares(board), [&](const PieceData& piece, Cell) {
        return piece.currentType == ItemsTypes::NONE && piece.COLOR == color;
    });
    return cells.empty() ? noCell : cells.front();
}

ColorCounts CountColors(const BoardData& board) {
    ColorCounts counts{};
    for (Cell cell = 0; cell < board.Count(); ++cell)
        if (const PieceData* piece = board.Piece(cell))
            if (piece->currentType == ItemsTypes::NONE && piece->COLOR >= 0 && piece->COLOR < maxColors)
                ++counts[piece->COLOR];
    return counts;
}

int GetMostCommonColor(const ColorCounts& counts) {
    // `max_element` returns the first of equal maxima. If all counts are 0, the result is
    // therefore colour 0.
    return static_cast<int>(std::ranges::max_element(counts) - counts.begin());
}

std::vector<Cell> GetSquaresToFill(const BoardData& board) {
    std::vector<Cell> cells;
    for (int col = 0; col < board.cols; ++col)
        for (int row = board.rows - 1; row >= 0; --row) {
            const Cell cell = board.At(col, row);
            if (board.CanGoInto(cell) && !board[cell].piece) cells.push_back(cell);
        }
    return cells;
}

Cell ChooseThrivingSquare(const BoardData& board, SquareTypes kind, engine::Random& random) {
    std::vector<Cell> thriving;
    for (Cell cell = 0; cell < board.Count(); ++cell)
        if (board[cell].type == kind) thriving.push_back(cell);

    // Each round either returns or removes a cell that has no suitable neighbour, so the loop ends
    // after at most as many rounds as there are cells of this kind.
    while (!thriving.empty()) {
        const int picked = random.Range(0, static_cast<int>(thriving.size()));
        // Only the starting cell is random. The sides have a fixed order: above, below, left,
        // right.
        for (Coord side : {Coord{0, -1}, Coord{0, 1}, Coord{-1, 0}, Coord{1, 0}}) {
            const Cell next = board.Next(thriving[picked], side.col, side.row);
            const PieceData* piece = board.Piece(next);
            // Testing `piece` first also keeps `noCell` from being used as an index.
            if (piece && board[next].type == SquareTypes::EMPTY && piece->currentType == ItemsTypes::NONE &&
                piece->plusNVal == 0)
                return next;
        }
        thriving.erase(thriving.begin() + picked);
    }
    return noCell;
}

}  // namespace brisklane
