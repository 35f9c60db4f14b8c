/*
 * Chooses and makes one move, rating what each possible move would hit and blurring the ratings by
 * chance. MakeMove first calls EvaluateBoard, which copies the board and fills tables with the
 * worth of cells and power-ups. The rating methods read only this snapshot, so they are valid
 * after that call and until the level changes. RateSwap adds up matches, carried ingredients and
 * fired power-ups. The best move then goes to the level's own move input.
 */
#include "playtest/SimulatedPlayer.h"

#include <algorithm>

#include "board/Areas.h"
#include "board/LevelManager.h"
#include "board/goals/Goals.h"
#include "board/matching/Matches.h"
#include "board/matching/Swaps.h"
#include "board/moves/MoveInput.h"

namespace brisklane {

namespace {

// The value of a hit for an attentive player.
constexpr float plainPiece = 0.5f;
constexpr float obstacle = 1.5f;
// One goal outweighs three obstacles: 5 against 4.5.
constexpr float goal = 5;
// Added to the worth of the cell itself: a plain piece below an ingredient counts 0.5 + 2.5 = 3.
constexpr float belowIngredient = 2.5f;
// More than everything else, because chances to carry an ingredient are rare.
constexpr float carryValue = 100;

// Added when a match creates the power-up, on top of its fireValue.
constexpr std::pair<ItemsTypes, float> newPowerups[] = {{ItemsTypes::HORIZONTAL_STRIPPED, 5},
                                                        {ItemsTypes::VERTICAL_STRIPPED, 5},
                                                        {ItemsTypes::PROPELLER, 5},
                                                        {ItemsTypes::EXPLOSIVE, 8},
                                                        {ItemsTypes::RAINBOW, 12}};
// Rate two combined power-ups higher, because they do more than one after the other.
constexpr float comboFactor = 1.6f;
// Rate a single power-up lower, because it is better kept for later unless it hits a lot.
constexpr float singleFactor = 0.6f;

// The percentage of possible moves that the player overlooks, and the fraction by which a rating may be wrong.
constexpr int overlookedPercent = 45;
// A rating of 10 ends up between 7 and 13.
constexpr float ratingError = 0.3f;

// Returns the next cell of a falling piece, possibly through a portal, or noCell if it can't fall any further.
Cell Below(const BoardData& board, Cell cell) {
    // A portal takes precedence over the cell underneath.
    const Cell next = board[cell].portalExit != noCell ? board[cell].portalExit : board.Next(cell, 0, 1);
    return next != noCell && board[next].type != SquareTypes::NONE ? next : noCell;
}

}  // namespace

// Returns the number of steps from each cell to the nearest collector. It starts with 0 at the
// collectors and repeats all links until no distance gets shorter, because links may be one-way or
// form loops. Cells without a way keep maxCells, which no real distance reaches, since a shortest
// way enters no cell twice.
std::array<int, maxCells> CollectorDistances(const LevelConfig& level, const BoardData& board,
                                             const std::function<std::vector<Cell>(Cell)>& next) {
    std::array<int, maxCells> distances;
    distances.fill(maxCells);
    for (const Cell collector : level.collectors) distances[collector] = 0;
    for (bool shorter = true; shorter;) {
        shorter = false;
        const auto lead = [&](Cell from, Cell to) {
            // If `to` is 3 steps away, `from` becomes 4, unless it is already that near. A cell
            // that has no way itself can't improve another.
            if (to == noCell || distances[to] + 1 >= distances[from]) return;
            distances[from] = distances[to] + 1;
            shorter = true;
        };
        for (Cell cell = 0; cell < board.Count(); ++cell)
            for (const Cell to : next(cell)) lead(cell, to);
        // Conveyor belts may also carry pieces over holes.
        for (const ConveyorText& belt : level.conveyors)
            for (std::size_t part = 0; part < belt.parts.size(); ++part) {
                // The last part leads back to the first: with 4 parts, part 3 is followed by (3 +
                // 1) % 4 = 0.
                const Coord from = belt.parts[part].at, to = belt.parts[(part + 1) % belt.parts.size()].at;
                lead(board.At(from.col, from.row), board.At(to.col, to.row));
            }
    }
    return distances;
}

// Fills hitValue with the worth of hitting each cell, matchValue with the worth of a match that
// touches it, and fireValue with the extra worth of power-ups that a goal asks for.
void SimulatedPlayer::EvaluateBoard(LevelManager& level) {
    board = level.Board();
    const Goals& goals = *level.goals;
    hitValue.fill(0);
    matchValue.fill(0);
    for (const Square* square : level.GetSquaresArray()) {
        if (square->IsNone()) continue;
        const Item* item = square->item.Get();
        const bool wanted = goals.HasTarget(*square) || (item && goals.IsItemPendingTarget(*item));
        const bool special = item && item->currentType == ItemsTypes::SPECIAL;
        // The first case that fits decides, so an obstacle that is also a goal counts 5, not 6.5.
        float worth = wanted ? goal : square->IsHaveDestroybleObstacle() || special ? obstacle : plainPiece;
        // Ingredients can't be hit: they have to reach a collector.
        if (item && item->currentType == ItemsTypes::INGREDIENT) worth = 0;
        // Add instead of assigning, because an ingredient handled earlier may already have raised
        // this cell.
        hitValue[square->cell] += worth;
        if (special || (!square->CanGoInto() && square->IsHaveDestroybleObstacle())) matchValue[square->cell] = worth;
        if (!item || item->currentType != ItemsTypes::INGREDIENT) continue;
        // Portals may form a loop, so stop after as many steps as the board has cells.
        int passed = 0;
        for (Cell next = Below(board, square->cell); next != noCell && ++passed < board.Count();
             next = Below(board, next))
            hitValue[next] += belowIngredient;
    }
    // Only RateCarrying uses the distances, and it returns 0 when moves are limited.
    if (hasUnlimitedMoves)
        collectorDistance = CollectorDistances(level.LC, board, [this](Cell cell) -> std::vector<Cell> {
            if (KindOf(board[cell].type).blocksFalls) return {};
            std::vector<Cell> next = GetSquaresCross(board, cell);
            std::erase_if(next, [&](Cell beside) { return !board.CanItemMove(cell, beside); });
            // This may be noCell, which CollectorDistances skips.
            next.push_back(board[cell].portalExit);
            return next;
        });
    // Power-ups that no open goal asks for stay at 0. A goal with nothing left no longer counts.
    fireValue.fill(0);
    for (const TargetData& target : level.LC.targets)
        for (int type = 0; type < static_cast<int>(fireValue.size()); ++type)
            if (target.left > 0 && IsPowerupTarget(target.type) &&
                GetPowerupTarget(static_cast<ItemsTypes>(type)) == target.type)
                fireValue[type] = 2 * goal;
}

float SimulatedPlayer::RateCarrying(const PieceData* piece, Cell from, Cell to) const {
    if (!hasUnlimitedMoves || !piece || piece->currentType != ItemsTypes::INGREDIENT) return 0;
    // Only the direction matters: any way nearer to a collector gives 100, any way farther costs
    // 100, and an equal distance gives 0.
    return carryValue * static_cast<float>(std::clamp(collectorDistance[from] - collectorDistance[to], -1, 1));
}

// Counts only plain pieces of the color. Power-ups that have it are left out.
float SimulatedPlayer::RateColor(int color) const {
    float worth = 0;
    for (Cell cell = 0; cell < board.Count(); ++cell)
        if (const PieceData* piece = board.Piece(cell))
            if (piece->currentType == ItemsTypes::NONE && piece->COLOR == color) worth += hitValue[cell];
    return worth;
}

float SimulatedPlayer::RateBlast(const PieceData& piece, Cell centre) const {
    const auto sum = [this](const std::vector<Cell>& cells) {
        float worth = 0;
        for (Cell cell : cells) worth += hitValue[cell];
        return worth;
    };
    const Coord at = board.Place(centre);
    float worth = fireValue[static_cast<int>(piece.currentType)];
    switch (piece.currentType) {
        case ItemsTypes::HORIZONTAL_STRIPPED:
            return worth + sum(GetRowSquares(board, at.row));
        case ItemsTypes::VERTICAL_STRIPPED:
            return worth + sum(GetColumnSquares(board, at.col));
        case ItemsTypes::EXPLOSIVE:
            return worth + sum(GetSquaresAround(board, centre, 2));
        case ItemsTypes::TNT:
            return worth + sum(GetSquaresAround(board, centre, 3));
        case ItemsTypes::PROPELLER:
            // Besides the cross, count the most valuable cell of the board, wherever it is.
            return worth + sum(GetSquaresCross(board, centre)) + *std::ranges::max_element(hitValue);
        case ItemsTypes::RAINBOW: {
            // No partner's color is given here, so assume the color that is worth most.
            float best = 0;
            for (int color = 0; color < maxColors; ++color) best = std::max(best, RateColor(color));
            return worth + best;
        }
        default:
            return 0;
    }
}

float SimulatedPlayer::RateMatches(const BoardData& after, Cell from, Cell to) const {
    float worth = 0;
    // After the swap, the dragged piece is at `to`. RateSwap has made sure that it exists.
    const LastSwap swap{.draggedExists = true, .draggedColor = after[to].piece->COLOR, .dragged = to, .switched = from};
    for (const Combine& group : GetCombine(after, {}, swap)) {
        // Collect the neighbours in a set, so that an obstacle beside several cells of a group
        // counts only once for it.
        CellSet touched;
        for (Cell cell : group.cells) {
            // The worth belongs to the pieces, so look it up where they were before the swap.
            const Cell piece = cell == to ? from : cell == from ? to : cell;
            // On squares of other types, the worth stays with the cell, because the square doesn't
            // move with the piece.
            worth += board[cell].type == SquareTypes::EMPTY ? hitValue[piece] : hitValue[cell];
            for (Cell beside : GetSquaresCross(after, cell)) touched[beside] = true;
        }
        for (Cell cell = 0; cell < after.Count(); ++cell)
            if (touched[cell]) worth += matchValue[cell];
        for (const auto& [type, value] : newPowerups)
            if (group.nextType == type) worth += value + fireValue[static_cast<int>(type)];
    }
    return worth;
}

// Returns nothing if the swap isn't allowed, which MakeMove must tell apart from an allowed swap
// that is worth little.
std::optional<float> SimulatedPlayer::RateSwap(Cell from, Cell to) const {
    const PieceData* dragged = board.Piece(from);
    const PieceData* switched = board.Piece(to);
    // A piece may also be dragged onto an empty cell.
    if (!dragged || !board.CanGoOut(from) || !board.CanGoOut(to) || !board.CanGoInto(to) ||
        !board.CanItemMove(from, to) || !TestSwap(board, from, to).accepted)
        return std::nullopt;

    // Swap in a copy, because the tables and the other ratings belong to the board before the
    // move.
    BoardData after = board;
    std::swap(after[from].piece, after[to].piece);
    // The second piece moves the opposite way, so its cells are passed in reverse. It may be null,
    // which RateCarrying accepts.
    float worth = RateMatches(after, from, to) + RateCarrying(dragged, from, to) + RateCarrying(switched, to, from);
    const bool both = IsTypePowerup(dragged->currentType) && switched && IsTypePowerup(switched->currentType);
    // Rate each power-up where it lands. Two blasts of 5 give (5 + 5) * 1.6 = 16 together, while
    // one alone gives 5 * 0.6 = 3.
    for (const auto& [piece, other, place] : {std::tuple{dragged, switched, to}, std::tuple{switched, dragged, from}}) {
        if (!piece || !IsTypePowerup(piece->currentType)) continue;
        // A partner that is no power-up decides the color of a rainbow, and singleFactor doesn't
        // apply. Otherwise RateBlast assumes the best color.
        if (piece->currentType == ItemsTypes::RAINBOW && other && !both)
            worth += fireValue[static_cast<int>(piece->currentType)] + RateColor(other->COLOR);
        else
            worth += RateBlast(*piece, place) * (both ? comboFactor : singleFactor);
    }
    return worth;
}

// Returns false and leaves the level alone if there is neither a swap nor a power-up to tap.
bool SimulatedPlayer::MakeMove(LevelManager& level) {
    struct Move {
        Cell from = noCell;
        Cell to = noCell;  // noCell for a tap
    };
    std::optional<Move> best;
    float bestWorth = 0;
    // Draws two random numbers for each move, so another order of moves changes the game that a
    // seed produces.
    const auto consider = [&](Move move, float worth) {
        if (random.Range(0, 100) < overlookedPercent) worth /= 100;  // overlooked moves are a last resort
        worth *= random.Range(1 - ratingError, 1 + ratingError);
        // The first move is taken whatever its worth, even 0 or less. After that, a tie keeps the
        // earlier move.
        if (best && worth <= bestWorth) return;
        best = move;
        bestWorth = worth;
    };

    EvaluateBoard(level);
    possibleSwaps = 0;
    for (Cell from = 0; from < board.Count(); ++from) {
        for (Cell to : GetSquaresCross(board, from)) {
            // Cells 3 and 4 are rated from 3, and skipped from 4. An empty neighbour isn't
            // skipped, because no swap can start from it.
            if (to < from && board.Piece(to)) continue;  // consider each pair only once
            const std::optional<float> worth = RateSwap(from, to);
            if (!worth) continue;
            ++possibleSwaps;
            consider({from, to}, *worth);
        }
        // A power-up can also be tapped where it is. Taps don't count as possible swaps.
        const PieceData* piece = board.Piece(from);
        if (piece && IsTypePowerup(piece->currentType) && board.CanGoOut(from))
            consider({from}, RateBlast(*piece, from) * singleFactor);
    }
    if (!best) return false;

    Square& from = *level.GetSquare(best->from);
    if (best->to != noCell) {
        level.moves->Swap(from, *level.GetSquare(best->to));
    } else {
        // A press and a release at the same position make a tap.
        level.moves->Press(from.Position());
        level.moves->Release(from.Position());
    }
    return true;
}

}  // namespace brisklane
