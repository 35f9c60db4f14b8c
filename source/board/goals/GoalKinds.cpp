/*
 * Decides which pieces and cells count for which goal. The table `goalKinds` holds the text,
 * weight, take-off and image of each goal, and `KindOf` reads a row by using the goal as its
 * index. The link to colours and cells comes from other tables: `GetItemTarget` reads it from the
 * piece colours, and `GetTargetSquareType` searches the cell kinds. `CountsFor` is the test for
 * pieces, `CountsCellsOf` the one for single cells.
 */
#include "board/goals/GoalKinds.h"

#include <algorithm>

#include "board/CellKinds.h"
#include "board/PieceColors.h"
#include "engine/core/EnumTable.h"

namespace brisklane {

namespace {

// The weights make unlike goals comparable. With 1 for a piece and 10 for an ingredient, 30 pieces
// weigh as much in a level's progress as 3 ingredients.
constexpr GoalKind Piece(TargetType type) { return {type, "strGoalCollect", 1, {{}, 60}}; }
constexpr GoalKind Ingredient(TargetType type, const char* image) {
    return {type, "strGoalIngredient", 10, {"pieces/leap"}, image};
}
constexpr GoalKind Cell(TargetType type) { return {type, "strGoalClear", 3}; }
constexpr GoalKind Powerup(TargetType type) { return {type, "strGoalPowerup", 3}; }
constexpr GoalKind Obstacle(TargetType type) { return {type, "strGoalClear", 5, {"pieces/leap", 0, 0.1f}}; }
constexpr GoalKind LongHedge(TargetType type) { return {type, "strGoalClear", 3, {"pieces/leap"}}; }
constexpr GoalKind Special(TargetType type) { return {type, "strGoalCollect", 3, {"pieces/leap"}}; }
constexpr GoalKind Generated(TargetType type) { return {type, "strGoalCollect", 3, {"pieces/leap", 30}}; }

using enum TargetType;
constexpr GoalKind goalKinds[] = {
    {NONE},
    // Has no weight, because the player scores points in any case.
    {.type = SCORE, .text = "strGoalScore", .image = "ui/star"},
    Piece(ITEM1),
    Piece(ITEM2),
    Piece(ITEM3),
    Piece(ITEM4),
    Piece(ITEM5),
    Piece(ITEM6),
    Ingredient(INGREDIENT1, "pieces/ingredient_0"),
    Ingredient(INGREDIENT2, "pieces/ingredient_1"),
    Cell(SOLID_BLOCK),
    Cell(WIRE_BLOCK),
    Cell(DOUBLE_BLOCK),
    Cell(THRIVING),
    Powerup(PWR_PROPELLER),
    Powerup(PWR_EXPLOSIVE),
    Powerup(PWR_VERTICAL_STRIPPED),
    Powerup(PWR_HORIZONTAL_STRIPPED),
    Powerup(PWR_TNT),
    Powerup(PWR_RAINBOW),
    {HIDDEN_OBJECT, "strGoalHidden", 10, {"pieces/show"}, "board/hidden_goal"},
    Obstacle(LO_MULTILAYER),
    Obstacle(LO_MULTISTAGE),
    Obstacle(LO_COLORCHANGING),
    Obstacle(LO_MULTILAYER_PWRUP),
    Obstacle(LO_MULTISTAGE_PINATA),
    Obstacle(LO_MULTILAYER_COLORED),
    Obstacle(LO_MULTISTAGE_HIDDEN),
    Obstacle(LO_MULTILAYER_COLORED_V2),
    Obstacle(LO_MULTISTAGE_COLORED),
    Special(SI_SINGLESTAGE),
    Special(SI_SINGLESTAGE_PWUP),
    Special(SI_MULTISTAGE),
    Special(SI_MULTISTAGE_PWUP),
    Special(SI_MULTISTAGE_HIDDEN),
    Special(SI_MULTISTAGE_HIDDEN_PWUP),
    Special(SI_SINGLESTAGE_COLORED),
    Special(SI_SINGLESTAGE_COLOR_CHANGING),
    Special(SI_MULTISTAGE_COLORED),
    Generated(DC_01),
    Generated(DC_02),
    Generated(DC_03),
    Generated(DC_04),
    Generated(DC_05),
    Generated(DC_06),
    Generated(DC_07),
    Generated(DC_08),
    Generated(DC_09),
    Generated(DC_10),
    {PWR_VERT_HORI_STRIPPED, "strGoalPowerup", 3, {}, "pieces/h_rocket"},
    Special(SI_SINGLESTAGE_V2),
    LongHedge(LO_SHRINKING_OBSTACLE),
    LongHedge(LO_SHRINKING_OBSTACLE_PWRUP),
};
// `KindOf` uses the enum value as the index, so the rows must follow the order of the enum. A
// misplaced row would give a goal the text and weight of another one.
static_assert(HasRowForEach<TargetType>(goalKinds));

}  // namespace

const GoalKind& KindOf(TargetType goal) { return goalKinds[static_cast<std::size_t>(goal)]; }

bool CountsFor(TargetType goal, ItemsTypes type, int color) {
    switch (type) {
        case ItemsTypes::NONE:
            // `GetItemTarget` returns NONE for an unknown colour. Without the first test, such a
            // piece would count for the goal NONE.
            return goal != TargetType::NONE && goal == GetItemTarget(color);
        case ItemsTypes::INGREDIENT:
            return IsIngredientTarget(goal) && color == GetIngredientColor(goal);
        default:
            // This goal accepts several types, but `GetPowerupTarget` names a single goal for a
            // type, so it needs its own test.
            if (goal == TargetType::PWR_VERT_HORI_STRIPPED) return IsTypeStrippedPowerup(type);
            return IsPowerupTarget(goal) && GetPowerupTarget(type) == goal;
    }
}

TargetType GetItemTarget(int color) {
    const PieceColor* known = FindColor(color);
    return known ? known->goal : TargetType::NONE;
}

SquareTypes GetTargetSquareType(TargetType goal) {
    // Without this test, the search could stop at a cell kind that has no goal.
    if (goal == TargetType::NONE) return SquareTypes::NONE;
    const auto kind = std::ranges::find(cellKinds, goal, &CellKind::goal);
    return kind == cellKinds.end() ? SquareTypes::NONE : kind->type;
}

bool SquareTypeMatchesTargetType(SquareTypes type, TargetType goal) {
    return goal != TargetType::NONE && KindOf(type).goal == goal;
}

bool CountsCellsOf(TargetType goal, SquareTypes type) {
    // Breaking one cell of an obstacle that covers several doesn't finish a unit, so kinds with an
    // object are excluded.
    return SquareTypeMatchesTargetType(type, goal) && KindOf(type).object == CellKind::Object::None;
}

bool IsIngredientTarget(TargetType goal) { return goal == TargetType::INGREDIENT1 || goal == TargetType::INGREDIENT2; }

}  // namespace brisklane
