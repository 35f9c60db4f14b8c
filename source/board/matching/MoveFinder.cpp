/*
 * Finds a move for the player by trying the kinds of moves in a fixed order of preference. Moves
 * with power-ups are looked up cell by cell. For matches, `PatternSearch` stores the plain pieces
 * as one bit per cell and colour, with a shifted copy for each offset, and a shape can fit where
 * the copies for its offsets have a bit in common. `FindShape` then takes the first fitting cell,
 * column by column, and builds the move from it.
 */
#include "board/matching/MoveFinder.h"

namespace brisklane {

namespace {

// Offsets from the cell to which a piece moves: left, right, above and below by one or two cells, and diagonally.
constexpr Coord L1{-1, 0}, L2{-2, 0}, R1{1, 0}, R2{2, 0}, A1{0, -1}, A2{0, -2}, B1{0, 1}, B2{0, 2};
constexpr Coord AL{-1, -1}, AR{1, -1}, BL{-1, 1}, BR{1, 1};

// A piece at `from` moves into the cell, where it meets pieces of its colour at all offsets in
// `matching`. The offsets are relative to this cell.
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
// The first eight patterns are L shapes: four corners with two free sides each. The last four are
// T shapes.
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
// The block can lie in four positions around the cell. For each, the piece comes from one of the
// two sides that aren't part of the block.
const Shape firecracker{MoveKind::Firecracker,
                        {{R1, {L1, B1, BL}},
                         {A1, {L1, B1, BL}},
                         {A1, {R1, B1, BR}},
                         {L1, {R1, B1, BR}},
                         {B1, {R1, A1, AR}},
                         {L1, {R1, A1, AR}},
                         {R1, {L1, A1, AL}},
                         {B1, {L1, A1, AL}}}};
// These are parts of larger shapes, so try them last: the first pattern also fits wherever the
// first one of `rocket` does.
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

Cell Next(const BoardData& board, Cell cell, Coord way) { return board.Next(cell, way.col, way.row); }
// Also asks if the cell can be left, because its piece changes places with the one that moves in.
bool CanMoveInto(const BoardData& board, Cell cell) { return board.CanGoInto(cell) && board.CanGoOut(cell); }
bool CanMove(const BoardData& board, Cell from, Cell to) {
    return board.CanGoOut(from) && CanMoveInto(board, to) && board.CanItemMove(from, to);
}

// Returns the power-ups that the player can use, column by column.
std::vector<Cell> FindPowerups(const BoardData& board) {
    std::vector<Cell> powerups;
    for (int col = 0; col < board.cols; ++col)
        for (Cell cell = col; cell < board.Count(); cell += board.cols) {
            const PieceData* piece = board[cell].piece;
            if (piece && piece->currentType != ItemsTypes::NONE && IsTypePowerup(piece->currentType) &&
                CanMoveInto(board, cell))
                powerups.push_back(cell);
        }
    return powerups;
}

std::optional<PossibleMove> FindCombo(const BoardData& board, std::span<const Cell> powerups) {
    for (Cell cell : powerups)
        for (Coord side : {R1, B1}) {
            const Cell partner = Next(board, cell, side);
            if (board.Piece(partner) && IsTypePowerup(board.Piece(partner)->currentType) &&
                CanMove(board, partner, cell))
                return PossibleMove{
                    .kind = MoveKind::PowerupCombo, .items = {cell, partner}, .direction = {-side.col, -side.row}};
        }
    return std::nullopt;
}

std::optional<PossibleMove> FindLonePowerup(const BoardData& board, std::span<const Cell> powerups) {
    // Of several with the highest rank, this is the first one, column by column.
    const auto best = std::ranges::max_element(
        powerups, {}, [&](Cell cell) { return GetItemTypeRank(board.Piece(cell)->currentType); });
    if (best == powerups.end()) return std::nullopt;
    return PossibleMove{.kind = MoveKind::PowerupDento, .items = {*best}, .direction = {}};
}

// Returns the move for the first cell where any pattern of the shape fits, except for the cell `taken`.
std::optional<PossibleMove> FindShape(const BoardData& board, const PatternSearch& search, const Shape& shape,
                                      Cell taken = noCell) {
    std::size_t first = maxCells;
    const Pattern* found = nullptr;
    for (const Pattern& pattern : shape.patterns) {
        // `first` limits the search to places before the best one so far. At the same place the
        // earlier pattern stays, so the order of the patterns matters.
        const CellSet cells = search.Find(pattern.from, pattern.matching, first);
        std::size_t place = cells._Find_first();
        if (place < first && search.CellAt(place) == taken) place = cells._Find_next(place);
        if (place >= first) continue;
        first = place;
        found = &pattern;
    }
    if (!found) return std::nullopt;

    const Cell cell = search.CellAt(first);
    PossibleMove move{.kind = shape.kind,
                      .items = {},
                      .xSq = cell,
                      .oSq = Next(board, cell, found->from),
                      .direction = {-found->from.col, -found->from.row}};
    for (Coord at : found->matching) move.items.push_back(Next(board, cell, at));
    move.items.push_back(move.oSq);
    return move;
}

}  // namespace

PatternSearch::PatternSearch(const BoardData& board) : board(board) {
    std::bitset<maxCells * maxColors> pieces;
    for (int place = 0; place < board.Count(); ++place) {
        const PieceData* piece = board[CellAt(place)].piece;
        // A colour of `maxColors` or more would set a bit that belongs to a following cell.
        if (piece && piece->currentType == ItemsTypes::NONE && piece->COLOR >= 0 && piece->COLOR < maxColors)
            pieces[place * maxColors + piece->COLOR] = true;
    }
    for (Coord at : {L1, L2, R1, R2, A1, A2, B1, B2, AL, AR, BL, BR}) {
        // Places count down the columns, so a step down is one place and a step to the right is
        // `rows` places. With 9 rows, R1 shifts by 9 * `maxColors` bits, which brings the bit of
        // the right neighbour to the position of the cell itself.
        const int distance = (at.col * board.rows + at.row) * maxColors;
        around[at.col + 2][at.row + 2] = distance > 0 ? pieces >> distance : pieces << -distance;
    }
}

CellSet PatternSearch::Find(Coord from, std::span<const Coord> matching, std::size_t end) const {
    auto fitting = around[from.col + 2][from.row + 2];
    // Each colour has its own bit, so a bit remains only where the pieces at these offsets have
    // the same colour.
    for (Coord at : matching) fitting &= around[at.col + 2][at.row + 2];
    CellSet cells;
    // When no bit is left, the index is `maxCells * maxColors`, which divides to `maxCells`. The
    // loop therefore needs an `end` that isn't larger than this.
    for (std::size_t bit = fitting._Find_first(); bit / maxColors < end; bit = fitting._Find_next(bit)) {
        const int place = static_cast<int>(bit) / maxColors;
        const auto next = [&](Coord way) {
            return board.At(place / board.rows + way.col, place % board.rows + way.row);
        };
        // The sets of pieces ignore walls, obstacles and the edges of the board.
        cells[place] = CanMove(board, next(from), next({})) &&
                       std::ranges::all_of(matching, [&](Coord at) { return next(at) != noCell; });
    }
    return cells;
}

std::optional<PossibleMove> FindMove(const BoardData& board) {
    const std::vector<Cell> powerups = FindPowerups(board);
    if (auto move = FindCombo(board, powerups)) return move;
    const PatternSearch search(board);
    if (auto move = FindShape(board, search, rainbow)) return move;
    // Prefer a rocket to a bomb, but not in the cell where the bomb would appear.
    const auto bomb = FindShape(board, search, explosive);
    // If a rocket fits only in the cell of the bomb, this finds nothing and the bomb is returned.
    if (auto move = FindShape(board, search, rocket, bomb ? bomb->xSq : noCell)) return move;
    if (bomb) return bomb;
    if (auto move = FindShape(board, search, firecracker)) return move;
    if (auto move = FindLonePowerup(board, powerups)) return move;
    return FindShape(board, search, match3);
}

bool HasPieces(const BoardData& board) {
    return std::any_of(board.cells.begin(), board.cells.begin() + board.Count(),
                       [](const CellData& cell) { return cell.piece; });
}

}  // namespace brisklane
