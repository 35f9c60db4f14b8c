#include "board/goals/GoalKinds.h"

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
    switch (goal) {
        case TargetType::SOLID_BLOCK:
            return SquareTypes::SOLIDBLOCK;
        case TargetType::WIRE_BLOCK:
            return SquareTypes::WIREBLOCK;
        case TargetType::DOUBLE_BLOCK:
            return SquareTypes::BLOCK;
        case TargetType::THRIVING:
            return SquareTypes::THRIVING;
        case TargetType::LO_MULTILAYER:
            return SquareTypes::LO_MULTILAYER;
        case TargetType::LO_MULTISTAGE:
            return SquareTypes::LO_MULTISTAGE;
        case TargetType::LO_COLORCHANGING:
            return SquareTypes::LO_COLORCHANGER;
        case TargetType::LO_MULTILAYER_PWRUP:
            return SquareTypes::LO_MULTILAYER_PWRUP;
        case TargetType::LO_MULTISTAGE_PINATA:
            return SquareTypes::LO_MULTISTAGE_PINATA;
        case TargetType::LO_MULTILAYER_COLORED:
            return SquareTypes::LO_MULTILAYER_COLORED;
        case TargetType::LO_MULTISTAGE_HIDDEN:
            return SquareTypes::LO_MULTISTAGE_HIDDEN;
        case TargetType::LO_MULTILAYER_COLORED_V2:
            return SquareTypes::LO_MULTILAYER_COLORED_v2;
        case TargetType::LO_MULTISTAGE_COLORED:
            return SquareTypes::LO_MULTISTAGE_COLORED;
        case TargetType::LO_SHRINKING_OBSTACLE:
            return SquareTypes::LO_SHRINKING_OBSTACLE;
        case TargetType::LO_SHRINKING_OBSTACLE_PWRUP:
            return SquareTypes::LO_SHRINKING_OBSTACLE_PWRUP;
        default:
            return SquareTypes::NONE;
    }
}

bool IsBlockTarget(TargetType goal) { return goal >= TargetType::SOLID_BLOCK && goal <= TargetType::THRIVING; }

bool IsIngredientTarget(TargetType goal) { return goal == TargetType::INGREDIENT1 || goal == TargetType::INGREDIENT2; }

float GetCompletionScale(TargetType goal) {
    // Points come by themselves.
    if (goal == TargetType::SCORE || goal == TargetType::NONE) return 0;
    if (goal >= TargetType::ITEM1 && goal <= TargetType::ITEM6) return 1;
    if (IsIngredientTarget(goal) || goal == TargetType::HIDDEN_OBJECT) return 10;
    if (goal >= TargetType::LO_MULTILAYER && goal <= TargetType::LO_MULTISTAGE_COLORED) return 5;
    return 3;
}

}  // namespace brisklane
