#pragma once

#include <span>
#include <vector>

#include "board/BoardData.h"
#include "engine/core/Random.h"

// Where pieces come into being, and when they are something else than a plain colour.
namespace brisklane {

class LevelConfig;
struct SpecialItemConfig;
struct TargetData;

// Cells that wait for a piece, in the order in which they get one: column by column, each from its bottom.
std::vector<Cell> GetSquaresToFill(const BoardData& board);

// Ingredients on their way to the goal count as if they still stood on the board.
bool CanGenerateIngredientAtCol(const LevelConfig& level, const TargetData& goal, const BoardData& board, int col,
                                int ingredientsFlying);
// The goal whose ingredient a new piece on the cell becomes, if any.
std::optional<TargetType> ChooseIngredient(const LevelConfig& level, const BoardData& board, Cell cell,
                                           int ingredientsFlying);

// The special piece that a new piece in the column becomes, already counted; nullptr for none.
SpecialItemConfig* ChooseSpecialItem(LevelConfig& level, int col, engine::Random& random);

// Where thriving blocks spread after a move; noCell when they cannot.
Cell ChooseThrivingSquare(const BoardData& board, engine::Random& random);

// Which extra moves or seconds an overlay gives, as an index into their values.
int GetIndxForPlusNItem(std::span<const int> plusNProbs, engine::Random& random);

}  // namespace brisklane
