#include "board/panel/GoalIcon.h"

#include <boost/algorithm/string/replace.hpp>

#include "board/CellKinds.h"
#include "board/features/SpecialItemPrefab.h"
#include "board/goals/GoalKinds.h"
#include "board/level_text/LevelConfig.h"
#include "board/objects/ItemGeneratorPrefab.h"
#include "board/objects/ObjectTexts.h"
#include "board/objects/ObstaclePrefab.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

namespace {

const char* DescriptionId(TargetType type) {
    if (type == TargetType::SCORE) return "strGoalScore";
    if (IsIngredientTarget(type)) return "strGoalIngredient";
    if (type == TargetType::HIDDEN_OBJECT) return "strGoalHidden";
    if (IsPowerupTarget(type) || type == TargetType::PWR_VERT_HORI_STRIPPED) return "strGoalPowerup";
    // Pieces and what generators make are collected; everything else is in the way.
    return GetTargetSquareType(type) == SquareTypes::NONE ? "strGoalCollect" : "strGoalClear";
}

}  // namespace

engine::Sprite GetTargetSprite(TargetType type) {
    switch (type) {
        case TargetType::NONE:
            return {};
        case TargetType::SCORE:
            return "ui/star";
        case TargetType::ITEM1:
            return "pieces/red";
        case TargetType::ITEM2:
            return "pieces/orange";
        case TargetType::ITEM3:
            return "pieces/pink";
        case TargetType::ITEM4:
            return "pieces/blue";
        case TargetType::ITEM5:
            return "pieces/green";
        case TargetType::ITEM6:
            return "pieces/yellow";
        case TargetType::INGREDIENT1:
            return "pieces/ingredient_0";
        case TargetType::INGREDIENT2:
            return "pieces/ingredient_1";
        case TargetType::PWR_PROPELLER:
            return "pieces/propeller";
        case TargetType::PWR_EXPLOSIVE:
            return "pieces/bomb";
        case TargetType::PWR_VERTICAL_STRIPPED:
            return "pieces/v_rocket";
        case TargetType::PWR_HORIZONTAL_STRIPPED:
        case TargetType::PWR_VERT_HORI_STRIPPED:
            return "pieces/h_rocket";
        case TargetType::PWR_TNT:
            return "pieces/tnt";
        case TargetType::PWR_RAINBOW:
            return "pieces/rainbow";
        case TargetType::HIDDEN_OBJECT:
            return "board/hidden_goal";
        default:
            for (const CellKind& kind : cellKinds)
                if (kind.goal == type && kind.goalPicture) return kind.goalPicture;
            for (const SpecialItemPrefab& special : SpecialItemPrefabs())
                if (GetSpecialTarget(special.type) == type) return special.layers.front().sprite;
            for (const ObstaclePrefab& obstacle : LargeObstaclePrefabs())
                if (GetObstacleTarget(obstacle.type) == type) return obstacle.collectable;
            for (const ItemGeneratorPrefab& generator : ItemGeneratorPrefabs())
                for (const GeneratedItem& item : generator.itemsGenerated)
                    if (item.targetType == type) return item.sprite;
            return {};
    }
}

engine::Sprite GetTargetSprite(TargetType type, const LevelConfig& level) {
    const std::vector<ObstaclePrefab>& prefabs = LargeObstaclePrefabs();
    for (const LargeObstacleText& text : ReadLargeObstacles(level.strLargeObstacles).obstacles)
        if (text.prefabIndx >= 0 && text.prefabIndx < std::ssize(prefabs))
            if (const ObstaclePrefab& obstacle = prefabs[text.prefabIndx]; GetObstacleTarget(obstacle.type) == type)
                return obstacle.collectable;
    return GetTargetSprite(type);
}

std::string GetTargetDescription(const TargetData& target) {
    std::string text = LanguageManager::Instance().GetTextFromID(DescriptionId(target.type));
    if (target.type == TargetType::SCORE) boost::replace_all(text, "%n", std::to_string(target.count));
    return text;
}

}  // namespace brisklane
