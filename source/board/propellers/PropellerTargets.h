#pragma once

#include <vector>

#include "board/BoardData.h"
#include "engine/core/Random.h"

namespace brisklane {

struct TargetData;

// Where the propellers of a move can fly: cells that count for an unfinished goal. The list contains each cell once for
// every hit that it still needs. Each propeller removes an entry, so that propellers spread over the board.
class PropellerTargets {
public:
    explicit PropellerTargets(LevelManager& level) : level(level) {}

    // Chooses the target for a propeller with the power-up that it carries, or PROPELLER if it carries none. Returns
    // `nullptr` if there is no cell to hit.
    Square* Choose(ItemsTypes carried);
    // Removes one entry of the cell, if the list contains it.
    void Remove(Cell cell);
    void Reset();

private:
    void FindTargetSquares(bool ignoreLayerAndStage);
    void AddFor(const TargetData& goal, Square& square, bool ignoreLayerAndStage);
    void AddBelowIngredients();
    void FindTargetItemSquares();
    Cell TakeRandomCell();

    LevelManager& level;
    std::vector<Cell> targetSquares;
    bool canFindTarget = true;
};

// Returns the candidate from which a rocket or bomb would hit the most candidates. Chooses at random between equal
// ones. Stops at the first one that is good enough (see `PowerupKind::sufficientReach`).
Cell ChooseForBlast(const BoardData& board, std::vector<Cell> candidates, ItemsTypes carried, engine::Random& random);

}  // namespace brisklane
