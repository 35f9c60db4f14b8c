#include "board/cascade/Falls.h"

#include "board/Areas.h"

namespace brisklane {

namespace {

constexpr int lastStepId = 101;

bool WallTop(const BoardData& board, Cell cell) { return cell != noCell && board[cell].wallTop; }
bool WallLeft(const BoardData& board, Cell cell) { return cell != noCell && board[cell].wallLeft; }

// The four walls that meet in the corner through which a piece falls diagonally.
struct CornerWalls {
    bool aboveCorner;
    bool belowCorner;
    bool leftOfCorner;
    bool rightOfCorner;
};

// `lowerRight` is the lower right one of the four cells around the corner.
CornerWalls WallsAround(const BoardData& board, Cell lowerRight) {
    return {.aboveCorner = WallLeft(board, board.Next(lowerRight, 0, -1)),
            .belowCorner = WallLeft(board, lowerRight),
            .leftOfCorner = WallTop(board, board.Next(lowerRight, -1, 0)),
            .rightOfCorner = WallTop(board, lowerRight)};
}

// True if no two walls together block a fall from the upper left to the lower right. `IsOpenDownLeft` mirrors this.
bool IsOpenDownRight(const CornerWalls& walls) {
    return !(walls.rightOfCorner && walls.leftOfCorner) && !(walls.belowCorner && walls.aboveCorner) &&
           !(walls.leftOfCorner && walls.aboveCorner) && !(walls.rightOfCorner && walls.belowCorner);
}
bool IsOpenDownLeft(const CornerWalls& walls) {
    return !(walls.leftOfCorner && walls.rightOfCorner) && !(walls.belowCorner && walls.aboveCorner) &&
           !(walls.rightOfCorner && walls.aboveCorner) && !(walls.leftOfCorner && walls.belowCorner);
}

Cell Playable(const BoardData& board, Cell cell) {
    return cell == noCell || KindOf(board[cell].type).blocksFalls ? noCell : cell;
}

bool CanReceive(const BoardData& board, Cell cell) {
    return cell != noCell && !board[cell].piece && CanGoInto(board[cell].type);
}
// True if one of the three cells below can take a piece. Saves further checks for most pieces, which have no room
// there.
bool HasFreeCellBelow(const BoardData& board, int col, int row) {
    if (row + 1 == board.rows) return false;
    const Cell below = col + (row + 1) * board.cols;
    return CanReceive(board, below) || (col > 0 && CanReceive(board, below - 1)) ||
           (col + 1 < board.cols && CanReceive(board, below + 1));
}
// The lowest row with a free cell, or with a portal that leads to one. -1 if the board is full.
int LowestGap(const BoardData& board) {
    for (Cell cell = board.Count() - 1; cell >= 0; --cell)
        if (CanReceive(board, cell) || CanReceive(board, board[cell].portalExit)) return cell / board.cols;
    return -1;
}
bool IsCage(const BoardData& board, Cell cell) { return KindOf(board[cell].type).cagesPiece; }
bool GivesPieces(const BoardData& board, Cell cell) { return board[cell].piece || board[cell].canGenNewItem; }

// Pieces only fall diagonally into cells that no piece can reach from straight above.
bool CanReceiveDiagonally(const BoardData& board, Cell cell) {
    return CanReceive(board, cell) && !FallPossibleFromAboveSq(board, cell);
}

}  // namespace

Cell FallAbove(const BoardData& board, Cell cell) {
    return board[cell].wallTop ? noCell : Playable(board, board.Next(cell, 0, -1));
}

Cell FallBelow(const BoardData& board, Cell cell) {
    const Cell below = board.Next(cell, 0, 1);
    return WallTop(board, below) ? noCell : Playable(board, below);
}

Cell FallAboveLeft(const BoardData& board, Cell cell) {
    return IsOpenDownRight(WallsAround(board, cell)) ? Playable(board, board.Next(cell, -1, -1)) : noCell;
}

Cell FallAboveRight(const BoardData& board, Cell cell) {
    const Cell right = board.Next(cell, 1, 0);
    return right != noCell && IsOpenDownLeft(WallsAround(board, right)) ? Playable(board, board.Next(cell, 1, -1))
                                                                        : noCell;
}

Cell FallBelowLeft(const BoardData& board, Cell cell) {
    const Cell below = board.Next(cell, 0, 1);
    const Cell target = board.Next(cell, -1, 1);
    if (target == noCell || !IsOpenDownLeft(WallsAround(board, below))) return noCell;
    if (!board.CanGoInto(below) && board[cell].wallLeft) return noCell;
    return Playable(board, target);
}

Cell FallBelowRight(const BoardData& board, Cell cell) {
    const Cell below = board.Next(cell, 0, 1);
    const Cell target = board.Next(cell, 1, 1);
    if (target == noCell || !IsOpenDownRight(WallsAround(board, target))) return noCell;
    if (!board.CanGoInto(below) && WallLeft(board, board.Next(cell, 1, 0))) return noCell;
    return Playable(board, target);
}

bool FallPossibleFromAboveSq(const BoardData& board, Cell cell) {
    // Portals may form a loop, so stop after as many steps as the board has cells.
    Cell at = cell;
    for (int climbed = 0; climbed < board.Count(); ++climbed) {
        const Cell entry = board[at].portalEntry;
        at = entry != noCell ? entry : FallAbove(board, at);
        if (at == noCell || IsCage(board, at) || !board.CanGoInto(at)) break;
        if (GivesPieces(board, at)) return true;
    }

    const Cell above = FallAbove(board, cell);
    if (above == noCell || IsCage(board, above) || !board.CanGoInto(above)) return false;
    if (GivesPieces(board, above)) return true;
    for (Cell diagonal : {FallAboveLeft(board, above), FallAboveRight(board, above)})
        if (board.Piece(diagonal) && !IsCage(board, diagonal)) return true;
    return false;
}

Cell CheckIfCanFall(BoardData& board, Cell cell) {
    if (IsCage(board, cell)) return noCell;
    const Cell below = FallBelow(board, cell);
    if (CanReceive(board, below)) return below;

    bool& tryLeft = board[cell].tryFallLeft;
    const bool leftFirst = tryLeft;
    for (bool left : {leftFirst, !leftFirst}) {
        // Check the target first: it usually can't take the piece, and checking the walls costs more.
        if (!CanReceiveDiagonally(board, board.Next(cell, left ? -1 : 1, 1))) continue;
        const Cell target = left ? FallBelowLeft(board, cell) : FallBelowRight(board, cell);
        if (target == noCell) continue;
        if (left == leftFirst) tryLeft = !tryLeft;
        return target;
    }
    return noCell;
}

Cell GetFallTarget(BoardData& board, Cell cell) {
    const Cell exit = board[cell].portalExit;
    if (exit == noCell) return CheckIfCanFall(board, cell);
    return board.CanGoOut(cell) && CanReceive(board, exit) ? exit : noCell;
}

bool HasSolidOrPartitionAbove(const BoardData& board, Cell cell) {
    if (board[cell].wallTop) return true;
    const Coord at = board.Place(cell);
    for (int row = at.row; row >= GetRowForTopmostSquareInCol(board, at.col); --row) {
        const CellData& passed = board[board.At(at.col, row)];
        const CellKind& kind = KindOf(passed.type);
        const bool isSolid = kind.object == CellKind::Object::None && (!kind.canGoInto || kind.cagesPiece);
        if (isSolid || passed.wallTop) return true;
    }
    return false;
}

bool HasFreeCell(const BoardData& board) { return LowestGap(board) >= 0; }

FallComputation ComputeFallPaths(BoardData& board, bool& leftToRight) {
    static PieceData newPiece{.justCreatedItem = true};  // in the cell of each new piece until the caller creates it
    FallComputation result;
    result.falls.reserve(board.Count());
    constexpr int notFalling = -1;
    // The index of the fall for the piece in each cell, or `notFalling`. Moves together with the piece.
    std::array<int, maxCells> fallOf;
    fallOf.fill(notFalling);

    const auto lastStepOf = [&](Cell cell) {
        return fallOf[cell] == notFalling ? notFalling : result.falls[fallOf[cell]].steps.back().stepId;
    };

    for (int stepId = 0; stepId <= lastStepId; ++stepId) {
        leftToRight = !leftToRight;
        bool moved = false;
        // A portal frees cells that the sweep has already passed, so repeat the sweep until no portal is used.
        for (bool portalUsed = true; portalUsed;) {
            portalUsed = false;
            for (int row = LowestGap(board); row >= 0; --row)
                for (int place = 0; place < board.cols; ++place) {
                    const int col = leftToRight ? place : board.cols - 1 - place;
                    const Cell cell = col + row * board.cols;
                    CellData& from = board[cell];
                    if (from.piece) {
                        if (from.portalExit == noCell && !HasFreeCellBelow(board, col, row)) continue;
                        if (lastStepOf(cell) == stepId) continue;
                        const Cell target = GetFallTarget(board, cell);
                        if (target == noCell) continue;

                        if (from.portalExit != noCell || from.portalEntry != noCell) portalUsed = true;
                        if (fallOf[cell] == notFalling) {
                            fallOf[cell] = static_cast<int>(result.falls.size());
                            result.falls.emplace_back(cell);
                        }
                        const bool throughPortal = board[target].portalEntry == cell;
                        result.falls[fallOf[cell]].steps.push_back({target, stepId, throughPortal});
                        std::swap(fallOf[cell], fallOf[target]);
                        std::swap(from.piece, board[target].piece);
                        moved = true;
                    }
                    if (from.canGenNewItem && board.CanGoInto(cell)) {
                        from.piece = &newPiece;
                        fallOf[cell] = static_cast<int>(result.falls.size());
                        Fall& fall = result.falls.emplace_back(cell);
                        fall.created = true;
                        fall.steps.push_back({cell, stepId});
                        moved = true;
                    }
                }
        }
        if (!moved) return result;
    }
    result.stuck = true;
    return result;
}

}  // namespace brisklane
