#pragma once

#include <span>
#include <vector>

#include "board/BoardData.h"
#include "engine/core/Random.h"

// Functions that decide whether a new piece becomes something other than a plain piece.
namespace brisklane {

struct SpecialItemConfig;

// Returns the goal whose ingredient a new piece in this cell becomes, if any. If the number of ingredients on the board
// is limited, those that have left it still count until the board has settled.
std::optional<TargetType> ChooseIngredient(const LevelConfig& level, const BoardData& board, Cell cell,
                                           int ingredientsGone);

// Returns the special piece that a new piece in this column becomes, or `nullptr`. The piece is already counted.
SpecialItemConfig* ChooseSpecialItem(LevelConfig& level, int col, engine::Random& random);

// Draws how many extra moves or seconds a piece gets. Returns an index into `plusNVals`.
int GetIndxForPlusNItem(std::span<const int> plusNProbs, engine::Random& random);

}  // namespace brisklane
