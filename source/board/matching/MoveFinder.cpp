#include "board/matching/MoveFinder.h"

namespace brisklane {

namespace {

// Cells around the destination of a move: left, right, above and below, one or two away, and the diagonals.
constexpr Coord L1{-1, 0}, L2{-2, 0}, R1{1, 0}, R2{2, 0}, A1{0, -1}, A2{0, -2}, B1{0, 1}, B2{0, 2};
constexpr Coord AL{-1, -1}, AR{1, -1}, BL{-1, 1}, BR{1, 1};

// Where the moving piece stands, and what it joins.
struct Pattern {
    Coord from;
    std::vector<Coord> matching;
};

struct Shape {
    MoveKind kind;
    std::vector<Pattern> patterns;
};

const Shape rainbow{MoveKind::Rainbow,
                    {{B1, {L1, L2, R1, R2}}, {A1, {L1, L2, R1, R2}}, {L1, {A1, A2, B1, B2}}, {R1, {A1, A2, B1, B2}}}};

// In the order in which a cell is searched, which is not the order of preference.
const std::array<Shape, 4> laterShapes = {{{MoveKind::Explosive,
                                            {{R1, {L1, L2, B1, B2}},
                                             {A1, {L1, L2, B1, B2}},
                                             {L1, {R1, R2, B1, B2}},
                                             {A1, {R1, R2, B1, B2}},
                                             {B1, {R1, R2, A1, A2}},
                                             {L1, {R1, R2, A1, A2}},
                                             {B1, {L1, L2, A1, A2}},
                                             {R1, {L1, L2, A1, A2}},
                                             {B1, {L1, R1, A1, A2}},
                                             {A1, {L1, R1, B1, B2}},
                                             {L1, {A1, B1, R1, R2}},
                                             {R1, {A1, B1, L1, L2}}}},
                                           {MoveKind::Rocket,
                                            {{B1, {L1, L2, R1}},
                                             {B1, {L1, R1, R2}},
                                             {A1, {L1, L2, R1}},
                                             {A1, {L1, R1, R2}},
                                             {R1, {A1, B1, B2}},
                                             {R1, {A1, A2, B1}},
                                             {L1, {A1, B1, B2}},
                                             {L1, {A1, A2, B1}}}},
                                           {MoveKind::Firecracker,
                                            {{R1, {L1, B1, BL}},
                                             {A1, {L1, B1, BL}},
                                             {A1, {R1, B1, BR}},
                                             {L1, {R1, B1, BR}},
                                             {B1, {R1, A1, AR}},
                                             {L1, {R1, A1, AR}},
                                             {R1, {L1, A1, AL}},
                                             {B1, {L1, A1, AL}}}},
                                           {MoveKind::Match3,
                                            {{B1, {L1, L2}},
                                             {A1, {L1, L2}},
                                             {B1, {R1, R2}},
                                             {A1, {R1, R2}},
                                             {R1, {A1, A2}},
                                             {R1, {B1, B2}},
                                             {L1, {A1, A2}},
                                             {L1, {B1, B2}},
                                             {L1, {R1, R2}},
                                             {R1, {L1, L2}},
                                             {A1, {B1, B2}},
                                             {B1, {A1, A2}},
                                             {B1, {L1, R1}},
                                             {A1, {L1, R1}},
                                             {R1, {A1, B1}},
                                             {L1, {A1, B1}}}}}};

class MoveSearch {
public:
    explicit MoveSearch(const BoardData& board) : board(board) {}

    std::optional<PossibleMove> Run() {
        for (int col = 0; col < board.cols; ++col)
            for (int row = 0; row < board.rows; ++row) {
                const Cell cell = board.At(col, row);
                if (board.CanGoInto(cell) && board.CanGoOut(cell)) Search(cell);
            }
        for (auto& move : found)
            if (move) return std::move(move);
        return std::nullopt;
    }

private:
    std::optional<PossibleMove>& Found(MoveKind kind) { return found[static_cast<int>(kind)]; }

    void Search(Cell cell) {
        if (FindCombo(cell) || FindShape(cell, rainbow)) return;
        FindLonePowerup(cell);
        for (const Shape& shape : laterShapes)
            if (FindShape(cell, shape)) return;
    }

    const PieceData* Powerup(Cell cell) const {
        const PieceData* piece = board.Piece(cell);
        return piece && IsTypePowerup(piece->type) ? piece : nullptr;
    }

    bool FindCombo(Cell cell) {
        auto& move = Found(MoveKind::PowerupCombo);
        if (move || !Powerup(cell)) return false;
        for (Coord side : {R1, B1}) {
            const Cell partner = board.Next(cell, side.col, side.row);
            if (!Powerup(partner) || !board.CanGoOut(partner) || !board.CanItemMove(cell, partner)) continue;
            move = {.kind = MoveKind::PowerupCombo, .items = {cell, partner}, .direction = {-side.col, -side.row}};
            return true;
        }
        return false;
    }

    void FindLonePowerup(Cell cell) {
        const PieceData* piece = Powerup(cell);
        if (!piece) return;
        auto& move = Found(MoveKind::PowerupDento);
        if (move && GetItemTypeRank(piece->type) <= GetItemTypeRank(board.Piece(move->items[0])->type)) return;
        move = {.kind = MoveKind::PowerupDento, .items = {cell}, .direction = {}};
    }

    bool FindShape(Cell cell, const Shape& shape) {
        auto& move = Found(shape.kind);
        if (move) return false;
        for (const Pattern& pattern : shape.patterns) {
            if (!Forms(cell, pattern)) continue;
            const Cell from = board.Next(cell, pattern.from.col, pattern.from.row);
            move = {.kind = shape.kind,
                    .items = {},
                    .xSq = cell,
                    .oSq = from,
                    .direction = {-pattern.from.col, -pattern.from.row}};
            for (Coord at : pattern.matching) move->items.push_back(board.Next(cell, at.col, at.row));
            move->items.push_back(from);
            return true;
        }
        return false;
    }

    bool Forms(Cell cell, const Pattern& pattern) const {
        const Cell from = board.Next(cell, pattern.from.col, pattern.from.row);
        const PieceData* moving = board.Piece(from);
        if (!moving || moving->type != ItemsTypes::NONE || !board.CanGoOut(from) || !board.CanItemMove(cell, from))
            return false;
        return std::ranges::all_of(pattern.matching, [&](Coord at) {
            const PieceData* piece = board.Piece(board.Next(cell, at.col, at.row));
            return piece && piece->type == ItemsTypes::NONE && piece->color == moving->color;
        });
    }

    const BoardData& board;
    std::array<std::optional<PossibleMove>, 7> found;
};

}  // namespace

std::optional<PossibleMove> FindMove(const BoardData& board) { return MoveSearch(board).Run(); }

bool HasPieces(const BoardData& board) {
    return std::any_of(board.cells.begin(), board.cells.begin() + board.Count(),
                       [](const CellData& cell) { return cell.piece.has_value(); });
}

}  // namespace brisklane
