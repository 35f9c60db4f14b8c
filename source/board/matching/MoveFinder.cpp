#include "board/matching/MoveFinder.h"

namespace brisklane {

namespace {

// Offsets from the cell to which a piece moves: left, right, above and below by one or two cells, and diagonally.
constexpr Coord L1{-1, 0}, L2{-2, 0}, R1{1, 0}, R2{2, 0}, A1{0, -1}, A2{0, -2}, B1{0, 1}, B2{0, 2};
constexpr Coord AL{-1, -1}, AR{1, -1}, BL{-1, 1}, BR{1, 1};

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
const Shape explosive{MoveKind::Explosive,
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
                       {R1, {A1, B1, L1, L2}}}};
const Shape rocket{MoveKind::Rocket,
                   {{B1, {L1, L2, R1}},
                    {B1, {L1, R1, R2}},
                    {A1, {L1, L2, R1}},
                    {A1, {L1, R1, R2}},
                    {R1, {A1, B1, B2}},
                    {R1, {A1, A2, B1}},
                    {L1, {A1, B1, B2}},
                    {L1, {A1, A2, B1}}}};
const Shape firecracker{MoveKind::Firecracker,
                        {{R1, {L1, B1, BL}},
                         {A1, {L1, B1, BL}},
                         {A1, {R1, B1, BR}},
                         {L1, {R1, B1, BR}},
                         {B1, {R1, A1, AR}},
                         {L1, {R1, A1, AR}},
                         {R1, {L1, A1, AL}},
                         {B1, {L1, A1, AL}}}};
const Shape match3{MoveKind::Match3,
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
                    {L1, {A1, B1}}}};

// Searches the whole board at once. Sets of cells have one bit per cell, in the order of the search: column by column.
class MoveSearch {
public:
    explicit MoveSearch(const BoardData& board) : board(board) {
        CellSet leaves, wallAbove, wallLeft;
        std::array<CellSet, maxColors> pieces;
        for (int col = 0, place = 0; col < board.cols; ++col)
            for (int row = 0; row < board.rows; ++row, ++place) {
                const CellData& cell = board[col + row * board.cols];
                leaves[place] = CanGoOut(cell.type);
                targets[place] = CanGoOut(cell.type) && CanGoInto(cell.type);
                wallAbove[place] = cell.swapWallTop;
                wallLeft[place] = cell.swapWallLeft;
                for (int way = -reach; way <= reach; ++way)
                    hasRow[way + reach][place] = row + way >= 0 && row + way < board.rows;
                const PieceData* piece = cell.piece;
                if (piece && piece->currentType == ItemsTypes::NONE && piece->COLOR >= 0 && piece->COLOR < maxColors)
                    pieces[piece->COLOR][place] = true;
            }

        enterable[A1] = targets & Beside(leaves, A1) & ~wallAbove;
        enterable[B1] = targets & Beside(leaves & ~wallAbove, B1);
        enterable[L1] = targets & Beside(leaves, L1) & ~wallLeft;
        enterable[R1] = targets & Beside(leaves & ~wallLeft, R1);
        for (int color = 0; color < maxColors; ++color)
            for (Coord way : {L1, L2, R1, R2, A1, A2, B1, B2, AL, AR, BL, BR})
                colors[color][way] = Beside(pieces[color], way);
    }

    std::optional<PossibleMove> Run() const {
        if (auto move = FindCombo()) return move;
        if (auto move = FindShape(rainbow)) return move;
        // Prefer a rocket to a bomb, but not in the cell where the bomb would appear.
        const auto bomb = FindShape(explosive);
        if (auto move = FindShape(rocket, bomb ? bomb->xSq : noCell)) return move;
        if (bomb) return bomb;
        if (auto move = FindShape(firecracker)) return move;
        if (auto move = FindLonePowerup()) return move;
        return FindShape(match3);
    }

private:
    static constexpr int reach = 2;

    class Around {
    public:
        CellSet& operator[](Coord way) { return sets[way.col + reach][way.row + reach]; }
        const CellSet& operator[](Coord way) const { return sets[way.col + reach][way.row + reach]; }

    private:
        std::array<std::array<CellSet, 2 * reach + 1>, 2 * reach + 1> sets;
    };

    // Returns the cells that have a cell of the set at the given offset.
    CellSet Beside(const CellSet& cells, Coord way) const {
        const int distance = way.col * board.rows + way.row;
        return (distance > 0 ? cells >> distance : cells << -distance) & hasRow[way.row + reach];
    }

    Cell CellAt(int place) const { return place / board.rows + place % board.rows * board.cols; }

    const PieceData* Powerup(Cell cell) const {
        const PieceData* piece = board.Piece(cell);
        return piece && IsTypePowerup(piece->currentType) ? piece : nullptr;
    }

    std::optional<PossibleMove> FindCombo() const {
        for (int place = 0; place < board.Count(); ++place) {
            const Cell cell = CellAt(place);
            if (!Powerup(cell) || !targets[place]) continue;
            for (Coord side : {R1, B1}) {
                const Cell partner = board.Next(cell, side.col, side.row);
                if (Powerup(partner) && board.CanGoOut(partner) && board.CanItemMove(cell, partner))
                    return PossibleMove{
                        .kind = MoveKind::PowerupCombo, .items = {cell, partner}, .direction = {-side.col, -side.row}};
            }
        }
        return std::nullopt;
    }

    std::optional<PossibleMove> FindLonePowerup() const {
        Cell best = noCell;
        for (int place = 0; place < board.Count(); ++place) {
            const Cell cell = CellAt(place);
            const PieceData* piece = Powerup(cell);
            if (!piece || !targets[place]) continue;
            if (best == noCell || GetItemTypeRank(piece->currentType) > GetItemTypeRank(board.Piece(best)->currentType))
                best = cell;
        }
        if (best == noCell) return std::nullopt;
        return PossibleMove{.kind = MoveKind::PowerupDento, .items = {best}, .direction = {}};
    }

    CellSet Completing(const Pattern& pattern) const {
        CellSet completing;
        for (const Around& color : colors) {
            CellSet cells = enterable[pattern.from] & color[pattern.from];
            for (Coord at : pattern.matching) cells &= color[at];
            completing |= cells;
        }
        return completing;
    }

    // Returns the move for the first cell where any pattern of the shape fits, except for the cell `taken`.
    std::optional<PossibleMove> FindShape(const Shape& shape, Cell taken = noCell) const {
        int first = board.Count();
        const Pattern* found = nullptr;
        for (const Pattern& pattern : shape.patterns) {
            const CellSet completing = Completing(pattern);
            if (completing.none()) continue;
            for (int place = 0; place < first; ++place)
                if (completing[place] && CellAt(place) != taken) {
                    first = place;
                    found = &pattern;
                }
        }
        if (!found) return std::nullopt;

        const Cell cell = CellAt(first);
        const auto next = [&](Coord way) { return board.Next(cell, way.col, way.row); };
        PossibleMove move{.kind = shape.kind,
                          .items = {},
                          .xSq = cell,
                          .oSq = next(found->from),
                          .direction = {-found->from.col, -found->from.row}};
        for (Coord at : found->matching) move.items.push_back(next(at));
        move.items.push_back(move.oSq);
        return move;
    }

    const BoardData& board;
    // The cells into which a piece can be moved: regardless of walls, and by the side from which it comes.
    CellSet targets;
    Around enterable;
    // By colour and offset: the cells with a plain piece of this colour at this offset.
    std::array<Around, maxColors> colors;
    // By row offset: the cells for which this offset stays on the board.
    std::array<CellSet, 2 * reach + 1> hasRow;
};

}  // namespace

std::optional<PossibleMove> FindMove(const BoardData& board) { return MoveSearch(board).Run(); }

bool HasPieces(const BoardData& board) {
    return std::any_of(board.cells.begin(), board.cells.begin() + board.Count(),
                       [](const CellData& cell) { return cell.piece; });
}

}  // namespace brisklane
