/*
 * Keeps a list of cells worth hitting and hands them out one entry at a time. The first Choose
 * after a Reset builds it from the open goals or, if they yield nothing, from the cells below
 * ingredients. Whenever the list is empty, Choose fills it with ordinary cells instead. A
 * propeller with a blast takes the cell that ChooseForBlast scores best, unless the list has just
 * run empty; the others draw at random. The goals aren't consulted again until Reset.
 */
#include "board/propellers/PropellerTargets.h"

#include "board/Areas.h"
#include "board/LevelManager.h"
#include "board/PowerupKinds.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/features/HiddenObjects.h"
#include "board/features/SpecialItemPrefab.h"
#include "board/goals/GoalKinds.h"
#include "board/goals/Goals.h"
#include "board/objects/ItemGeneratorManager.h"
#include "board/objects/LargeObstacleManager.h"

namespace brisklane {

namespace {

std::vector<Cell> ReachFrom(const BoardData& board, Cell cell, ItemsTypes carried) {
    const Coord at = board.Place(cell);
    if (carried == ItemsTypes::VERTICAL_STRIPPED) return GetColumnSquares(board, at.col);
    if (carried == ItemsTypes::HORIZONTAL_STRIPPED) return GetRowSquares(board, at.row);
    return GetSquaresAround(board, cell, PowerupBlasts::bombRadius);
}

// The number of useful hits at which the search for a target stops. 0 without a power-up.
int SufficientReach(ItemsTypes carried) {
    const PowerupKind* kind = FindPowerup(carried);
    return kind ? kind->sufficientReach : 0;
}

}  // namespace

Cell ChooseForBlast(const BoardData& board, std::vector<Cell> candidates, ItemsTypes carried, Random& random) {
    // A set counts each cell once, however often the list repeats it for several hits or goals.
    CellSet marked;
    for (const Cell cell : candidates) marked.set(cell);
    Cell best = noCell;
    int most = 0;
    while (!candidates.empty()) {
        const auto drawn = candidates.begin() + random.Range(0, static_cast<int>(candidates.size()));
        const Cell cell = *drawn;
        candidates.erase(drawn);
        const std::vector<Cell> reach = ReachFrom(board, cell, carried);
        const int score = static_cast<int>(std::ranges::count_if(reach, [&](Cell hit) { return marked.test(hit); }));
        // On equal scores the cell drawn first stays, and the random draw makes that choice
        // random. Scores of 2, 4 and 4 keep the second cell, unless the search stops earlier. If
        // no candidate scores above 0, the result is noCell.
        if (score <= most) continue;
        best = cell;
        most = score;
        if (score > SufficientReach(carried)) break;
    }
    return best;
}

Square* PropellerTargets::Choose(ItemsTypes carried) {
    const bool blasts = SufficientReach(carried) > 0;
    // `blasts` shapes the list only when it is built: a later propeller with another load uses the
    // same entries until Reset.
    if (canFindTarget) FindTargetSquares(blasts);
    if (targetSquares.empty()) {
        // Even a propeller with a blast takes a random cell right after this fallback.
        FindTargetItemSquares();
    } else if (blasts) {
        const Cell best = ChooseForBlast(level.Board(), targetSquares, carried, Random::Rules());
        Remove(best);
        return level.GetSquare(best);
    }
    return level.GetSquare(TakeRandomCell());
}

// Never draws the last entry of the list, unless it is the only one.
Cell PropellerTargets::TakeRandomCell() {
    if (targetSquares.empty()) return noCell;
    const auto drawn = targetSquares.begin() + Random::Rules().Range(0, static_cast<int>(targetSquares.size()) - 1);
    const Cell cell = *drawn;
    targetSquares.erase(drawn);
    return cell;
}

void PropellerTargets::Remove(Cell cell) {
    const auto found = std::ranges::find(targetSquares, cell);
    if (found != targetSquares.end()) targetSquares.erase(found);
}

void PropellerTargets::Reset() {
    targetSquares.clear();
    canFindTarget = true;
}

// --- cells that count for the goals

void PropellerTargets::FindTargetSquares(bool ignoreLayerAndStage) {
    // Once this is cleared, a list that runs empty is refilled with ordinary cells, not from the
    // goals again.
    canFindTarget = false;
    for (const TargetData& goal : level.goals->GetTargets()) {
        if (goal.left < 1) continue;
        for (Square* square : level.GetSquaresArray())
            if (!square->IsNone()) AddFor(goal, *square, ignoreLayerAndStage);
    }
    if (targetSquares.empty()) AddBelowIngredients();
}

// The first branch that fits decides how many entries the cell gets. A `siInst` that doesn't match
// the goal falls through to the later tests. This runs once per goal, so a cell that serves two
// goals gets entries for both, even if each is limited to one.
void PropellerTargets::AddFor(const TargetData& goal, Square& square, bool ignoreLayerAndStage) {
    const auto add = [&](int hits) {
        // Three layers add three entries, so three propellers can be sent there; 0 adds nothing.
        // For a blast the limit is one, because ChooseForBlast scores the number of cells reached,
        // not the hits that each needs.
        targetSquares.insert(targetSquares.end(), ignoreLayerAndStage ? std::min(hits, 1) : hits, square.cell);
    };
    const SquareTypes type = square.Type();
    const Item* item = square.item.Get();
    if (item && item->siInst && KindOf(item->siInst->type).goal == goal.type)
        add(item->siInst->collectOnReveal ? 1 : static_cast<int>(item->siInst->layers.size()));
    else if (IsLargeObstacle(type))
        level.largeObstacles->AddPropellerTargets(goal, square, ignoreLayerAndStage, targetSquares);
    else if (IsItemGenerator(type))
        level.itemGenerators->AddPropellerTargets(goal, square, ignoreLayerAndStage, targetSquares);
    else if (goal.type == TargetType::HIDDEN_OBJECT)
        add(KindOf(type).IsGround() && level.hiddenObjects->HasHiddenObjectBelow(square) ? square.Blocks() : 0);
    else if (CountsCellsOf(goal.type, type))
        add(square.Blocks());
    // Skip power-ups of type TNT, because they are worth more if the player fires them, and ingredients, because they
    // can't be hit.
    else if (type == SquareTypes::EMPTY && item && !IsIngredientTarget(goal.type) && goal.type != TargetType::PWR_TNT)
        add(CountsFor(goal.type, item->currentType, item->COLOR) ? 1 : 0);
}

// Adds the cells below ingredients, because nothing can hit the ingredients themselves.
void PropellerTargets::AddBelowIngredients() {
    for (const TargetData& goal : level.goals->GetTargets()) {
        if (goal.left < 1 || !IsIngredientTarget(goal.type)) continue;
        for (const Square* square : level.GetSquaresArray()) {
            if (square->Type() != SquareTypes::EMPTY || !square->item ||
                square->item->currentType != ItemsTypes::INGREDIENT)
                continue;
            // Rows count downwards: on a board of 9 rows, an ingredient in row 2 looks at rows 3
            // to 8.
            for (int row = square->row + 1; row < level.LC.maxRows; ++row) {
                const Square& below = *level.GetSquare(square->col, row);
                const bool nothingToHit = below.Type() == SquareTypes::EMPTY &&
                                          (!below.item || below.item->currentType == ItemsTypes::INGREDIENT);
                if (!below.IsNone() && !nothingToHit) targetSquares.push_back(below.cell);
            }
        }
    }
}

void PropellerTargets::FindTargetItemSquares() {
    const auto addEmpty = [this](auto allows) {
        for (const Square* square : level.GetSquaresArray())
            if (square->Type() == SquareTypes::EMPTY && allows(square->item.Get()))
                targetSquares.push_back(square->cell);
    };
    // The first pass wants a piece other than a propeller. Only if it finds none does the second
    // take every EMPTY cell, even one without a piece.
    addEmpty([](const Item* item) { return item && item->currentType != ItemsTypes::PROPELLER; });
    if (targetSquares.empty()) addEmpty([](const Item*) { return true; });
}

}  // namespace brisklane
