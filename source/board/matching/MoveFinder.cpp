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

// Searches the whole board at once.
class MoveSearch {
public:
    explicit MoveSearch(const BoardData& board) : board(board) {
        PieceSet pieces;
        for (int col = 0, place = 0; col < board.cols; ++col)
            for (int row = 0; row < board.rows; ++row, ++place) {
                const Cell cell = col + row * board.cols;
                const PieceData* piece = board.Piece(cell);
                if (!piece) continue;
                if (piece->currentType != ItemsTypes::NONE) {
                    if (IsTypePowerup(piece->currentType) && CanMoveInto(cell)) powerups.push_back(cell);
                } else if (piece->COLOR >= 0 && piece->COLOR < maxColors) {
                    pieces[place * maxColors + piece->COLOR] = true;
                }
            }
        for (Coord way : {L1, L2, R1, R2, A1, A2, B1, B2, AL, AR, BL, BR}) {
            const int distance = (way.col * board.rows + way.row) * maxColors;
            SetAt(way) = distance > 0 ? pieces >> distance : pieces << -distance;
        }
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
    // One bit per colour and cell. The cells are in the order of the search: column by column.
    using PieceSet = std::bitset<maxCells * maxColors>;
    static constexpr int reach = 2;

    PieceSet& SetAt(Coord way) { return around[way.col + reach][way.row + reach]; }
    const PieceSet& SetAt(Coord way) const { return around[way.col + reach][way.row + reach]; }

    Cell Next(Cell cell, Coord way) const { return board.Next(cell, way.col, way.row); }
    bool CanMoveInto(Cell cell) const { return board.CanGoInto(cell) && board.CanGoOut(cell); }
    bool CanMove(Cell from, Cell to) const {
        return board.CanGoOut(from) && CanMoveInto(to) && board.CanItemMove(from, to);
    }

    std::optional<PossibleMove> FindCombo() const {
        for (Cell cell : powerups)
            for (Coord side : {R1, B1}) {
                const Cell partner = Next(cell, side);
                if (board.Piece(partner) && IsTypePowerup(board.Piece(partner)->currentType) && CanMove(partner, cell))
                    return PossibleMove{
                        .kind = MoveKind::PowerupCombo, .items = {cell, partner}, .direction = {-side.col, -side.row}};
            }
        return std::nullopt;
    }

    std::optional<PossibleMove> FindLonePowerup() const {
        const auto best = std::ranges::max_element(
            powerups, {}, [&](Cell cell) { return GetItemTypeRank(board.Piece(cell)->currentType); });
        if (best == powerups.end()) return std::nullopt;
        return PossibleMove{.kind = MoveKind::PowerupDento, .items = {*best}, .direction = {}};
    }

    // True if a piece can make the move. The sets of pieces ignore walls, obstacles and the edges of the board.
    bool IsPossible(const Pattern& pattern, Cell cell) const {
        return CanMove(Next(cell, pattern.from), cell) &&
               std::ranges::all_of(pattern.matching, [&](Coord at) { return Next(cell, at) != noCell; });
    }

    // Returns the move for the first cell where any pattern of the shape fits, except for the cell `taken`.
    std::optional<PossibleMove> FindShape(const Shape& shape, Cell taken = noCell) const {
        std::size_t first = board.Count();
        const Pattern* found = nullptr;
        for (const Pattern& pattern : shape.patterns) {
            PieceSet fitting = SetAt(pattern.from);
            for (Coord at : pattern.matching) fitting &= SetAt(at);
            for (std::size_t bit = fitting._Find_first(); bit / maxColors < first; bit = fitting._Find_next(bit)) {
                const Cell cell = CellAt(bit / maxColors);
                if (cell == taken || !IsPossible(pattern, cell)) continue;
                first = bit / maxColors;
                found = &pattern;
            }
        }
        if (!found) return std::nullopt;

        const Cell cell = CellAt(first);
        PossibleMove move{.kind = shape.kind,
                          .items = {},
                          .xSq = cell,
                          .oSq = Next(cell, found->from),
                          .direction = {-found->from.col, -found->from.row}};
        for (Coord at : found->matching) move.items.push_back(Next(cell, at));
        move.items.push_back(move.oSq);
        return move;
    }

    Cell CellAt(int place) const { return place / board.rows + place % board.rows * board.cols; }

    const BoardData& board;
    // The cells with power-ups that the player can use, in the order of the search.
    std::vector<Cell> powerups;
    // By offset: for each cell, the colour of the plain piece at this offset.
    std::array<std::array<PieceSet, 2 * reach + 1>, 2 * reach + 1> around;
};

}  // namespace

std::optional<PossibleMove> FindMove(const BoardData& board) { return MoveSearch(board).Run(); }

bool HasPieces(const BoardData& board) {
    return std::any_of(board.cells.begin(), board.cells.begin() + board.Count(),
                       [](const CellData& cell) { return cell.piece; });
}

}  // namespace brisklane
