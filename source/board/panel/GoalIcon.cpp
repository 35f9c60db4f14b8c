/*
 * Finds the image and the text for a goal. The search by kind goes through the tables in a fixed
 * order and returns the first match, or an empty sprite. The search for a level looks at that
 * level's large obstacles first and falls back to the search by kind.
 */
#include "board/panel/GoalIcon.h"

#include <boost/algorithm/string/replace.hpp>
#include <fmt/core.h>

#include "board/CellKinds.h"
#include "board/FindPrefab.h"
#include "board/PieceColors.h"
#include "board/PowerupKinds.h"
#include "board/features/SpecialItemPrefab.h"
#include "board/goals/GoalKinds.h"
#include "board/level_text/LevelConfig.h"
#include "board/objects/ItemGeneratorPrefab.h"
#include "board/objects/ObstaclePrefab.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

engine::Sprite GetTargetSprite(TargetType type) {
    if (type == TargetType::NONE) return {};
    if (const char* image = KindOf(type).image) return image;
    for (const PieceColor& color : pieceColors)
        if (color.goal == type) return fmt::format("pieces/{}", color.name);
    for (const PowerupKind& powerup : powerupKinds)
        if (powerup.goal == type) return fmt::format("pieces/{}", powerup.look);
    // A kind without a goal image is skipped, not returned as empty, so that a later kind with the
    // same goal can still supply one.
    for (const CellKind& kind : cellKinds)
        if (kind.goal == type && kind.goalImage) return kind.goalImage;
    for (const SpecialItemPrefab& special : SpecialItemPrefabs())
        if (KindOf(special.type).goal == type) return special.layers.front().sprite;
    for (const ObstaclePrefab& obstacle : LargeObstaclePrefabs())
        if (KindOf(obstacle.type).goal == type) return obstacle.collectable;
    for (const ItemGeneratorPrefab& generator : ItemGeneratorPrefabs())
        for (const GeneratedItem& item : generator.itemsGenerated)
            if (item.targetType == type) return item.sprite;
    return {};
}

// The obstacles are tried in the order of the level's list. Entries whose prefab isn't found are
// ignored.
engine::Sprite GetTargetSprite(TargetType type, const LevelConfig& level) {
    for (const LargeObstacleText& text : level.largeObstacles.obstacles) {
        const ObstaclePrefab* obstacle = FindPrefab(LargeObstaclePrefabs(), text.prefabIndx);
        if (obstacle && KindOf(obstacle->type).goal == type) return obstacle->collectable;
    }
    return GetTargetSprite(type);
}

std::string GetTargetDescription(const TargetData& target) {
    std::string text = LanguageManager::Instance().GetTextFromID(KindOf(target.type).text);
    // Only the score goal has its count in the text: with a count of 5000, "%n" becomes "5000".
    if (target.type == TargetType::SCORE) boost::replace_all(text, "%n", std::to_string(target.count));
    return text;
}

}  // namespace brisklane
