#include "board/goals/GoalKinds.h"

#include "board/CellKinds.h"

namespace brisklane {

bool CountsFor(TargetType goal, ItemsTypes type, int color) {
    switch (type) {
        case ItemsTypes::NONE:
            return color >= 0 && color < maxColors && goal == GetItemTarget(color);
        case ItemsTypes::INGREDIENT:
            return IsIngredientTarget(goal) && color == GetIngredientColor(goal);
        default:
            if (goal == TargetType::PWR_VERT_HORI_STRIPPED) return IsTypeStrippedPowerup(type);
            return IsPowerupTarget(goal) && GetPowerupTarget(type) == goal;
    }
}

TargetType GetSpecialTarget(SpecialItemType kind) {
    constexpr TargetType targets[] = {TargetType::SI_SINGLESTAGE,         TargetType::SI_SINGLESTAGE_PWUP,
                                      TargetType::SI_MULTISTAGE,          TargetType::SI_MULTISTAGE_PWUP,
                                      TargetType::SI_MULTISTAGE_HIDDEN,   TargetType::SI_MULTISTAGE_HIDDEN_PWUP,
                                      TargetType::SI_SINGLESTAGE_COLORED, TargetType::SI_SINGLESTAGE_COLOR_CHANGING,
                                      TargetType::SI_MULTISTAGE_COLORED,  TargetType::SI_SINGLESTAGE_V2};
    return targets[static_cast<int>(kind)];
}

SquareTypes GetTargetSquareType(TargetType goal) {
    if (goal == TargetType::NONE) return SquareTypes::NONE;
    const auto kind = std::ranges::find(cellKinds, goal, &CellKind::goal);
    return kind == cellKinds.end() ? SquareTypes::NONE : kind->type;
}

bool CountsFor(TargetType goal, SquareTypes type) { return goal != TargetType::NONE && KindOf(type).goal == goal; }

bool TakesLayersOf(TargetType goal, SquareTypes type) {
    return CountsFor(goal, type) && KindOf(type).object == CellKind::Object::None;
}

bool IsIngredientTarget(TargetType goal) { return goal == TargetType::INGREDIENT1 || goal == TargetType::INGREDIENT2; }

TakeOff GetTakeOff(TargetType goal) {
    using enum TargetType;
    struct Row {
        TargetType first, last;
        TakeOff takeOff;
    };
    static constexpr Row rows[] = {
        {ITEM1, ITEM6, {{}, 60}},
        {INGREDIENT1, INGREDIENT2, {"pieces/leap"}},
        {HIDDEN_OBJECT, HIDDEN_OBJECT, {"pieces/show"}},
        {SI_SINGLESTAGE, SI_MULTISTAGE_COLORED, {"pieces/leap"}},
        {LO_MULTILAYER, LO_MULTISTAGE_COLORED, {"pieces/leap", 0, 0.1f}},
        {DC_01, DC_10, {"pieces/leap", 30}},
        {SI_SINGLESTAGE_V2, LO_SHRINKING_OBSTACLE_PWRUP, {"pieces/leap"}},
    };
    const auto row =
        std::ranges::find_if(rows, [goal](const Row& one) { return one.first <= goal && goal <= one.last; });
    return row == std::end(rows) ? TakeOff() : row->takeOff;
}

float GetCompletionScale(TargetType goal) {
    // Points come by themselves.
    if (goal == TargetType::SCORE || goal == TargetType::NONE) return 0;
    if (goal >= TargetType::ITEM1 && goal <= TargetType::ITEM6) return 1;
    if (IsIngredientTarget(goal) || goal == TargetType::HIDDEN_OBJECT) return 10;
    if (goal >= TargetType::LO_MULTILAYER && goal <= TargetType::LO_MULTISTAGE_COLORED) return 5;
    return 3;
}

}  // namespace brisklane
