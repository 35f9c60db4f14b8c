#pragma once

#include <span>
#include <vector>

#include "board/BoardData.h"
#include "engine/core/Random.h"

// When a new piece is something else than a plain colour.
namespace brisklane {

struct SpecialItemConfig;

// The goal whose ingredient a new piece on the cell becomes, if any. Where only so many may be on the board, those that
// have gone in this move take up their room until the next.
std::optional<TargetType> ChooseIngredient(const LevelConfig& level, const BoardData& board, Cell cell,
                                           int ingredientsGone);

// The special piece that a new piece in the column becomes, already counted; nullptr for none.
SpecialItemConfig* ChooseSpecialItem(LevelConfig& level, int col, engine::Random& random);

// Which extra moves or seconds an overlay gives, as an index into their values.
int GetIndxForPlusNItem(std::span<const int> plusNProbs, engine::Random& random);

}  // namespace brisklane
