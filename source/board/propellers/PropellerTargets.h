#pragma once

#include <vector>

#include "board/BoardData.h"
#include "engine/core/Random.h"

namespace brisklane {

struct TargetData;

// Where the propellers of one move may fly: cells that serve an open goal. A cell stands in the list once for every hit
// that it still needs, and each propeller takes one entry out, so that they spread.
class PropellerTargets {
public:
    explicit PropellerTargets(LevelManager& level) : level(level) {}

    // For a propeller that carries a piece, or PROPELLER for a plain one. nullptr on a board without any cell to hit.
    Square* Choose(ItemsTypes carried);
    // The cell needs no further hit.
    void Remove(Cell cell);
    // The next choice begins with the board as it then stands.
    void Reset();

private:
    void FindTargetSquares(bool ignoreLayerAndStage);
    void AddFor(const TargetData& goal, Square& square, bool ignoreLayerAndStage);
    void AddBelowIngredients();
    void FindTargetItemSquares();
    Cell Draw();

    LevelManager& level;
    std::vector<Cell> targetSquares;
    bool canFindTarget = true;
};

// The candidate around which a carried rocket or bomb reaches most of them, of equals any. It looks no further once it
// has found a very good one.
Cell ChooseForBlast(const BoardData& board, std::vector<Cell> candidates, ItemsTypes carried, engine::Random& random);

}  // namespace brisklane
