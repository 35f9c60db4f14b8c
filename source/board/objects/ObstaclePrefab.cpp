#include "board/objects/ObstaclePrefab.h"

#include "board/goals/GoalKinds.h"

namespace brisklane {

TargetType GetObstacleTarget(ObstacleType type) {
    constexpr TargetType targets[] = {TargetType::LO_MULTILAYER,
                                      TargetType::LO_MULTISTAGE,
                                      TargetType::LO_COLORCHANGING,
                                      TargetType::LO_MULTILAYER_PWRUP,
                                      TargetType::LO_MULTISTAGE_PINATA,
                                      TargetType::LO_MULTILAYER_COLORED,
                                      TargetType::LO_MULTISTAGE_HIDDEN,
                                      TargetType::LO_MULTILAYER_COLORED_V2,
                                      TargetType::LO_MULTISTAGE_COLORED,
                                      TargetType::LO_SHRINKING_OBSTACLE,
                                      TargetType::LO_SHRINKING_OBSTACLE_PWRUP};
    return targets[static_cast<int>(type)];
}

SquareTypes GetObstacleSquareType(ObstacleType type) { return GetTargetSquareType(GetObstacleTarget(type)); }

bool IsShrinking(ObstacleType type) { return type >= ObstacleType::ShrinkingObstable; }

bool IsHitByPowerupOnly(ObstacleType type) {
    return type == ObstacleType::MultiLayerPwrup || type == ObstacleType::ShrinkingObstablePwrup;
}

bool IsHitByColor(ObstacleType type) {
    return type == ObstacleType::ColorChanging || type == ObstacleType::MultiLayerColored ||
           type == ObstacleType::MultiLayerColored_v2;
}

bool IsColored(ObstacleType type) { return IsHitByColor(type) || type == ObstacleType::MultiStageColored; }

bool IsMultiStage(ObstacleType type) {
    return type == ObstacleType::MultiStage || type == ObstacleType::MultiStagePinata ||
           type == ObstacleType::MultiStageHidden || type == ObstacleType::MultiStageColored;
}

const std::vector<ObstaclePrefab>& LargeObstaclePrefabs() {
    using enum ObstacleType;
    using enum eAlignmentType;
    const auto bar = [](ObstacleType type, eAlignmentType way) {
        const char* bush = type == ShrinkingObstable ? "board/bar" : "board/bar_thorns";
        return ObstaclePrefab{.type = type,
                              .collectable = type == ShrinkingObstable ? "board/shears" : bush,
                              .colSpan = 1,
                              .rowSpan = 1,
                              .layers = {bush},
                              .alignmentType = way};
    };
    static const std::vector<ObstaclePrefab> prefabs = {
        /* 0, apples */
        {.type = MultiLayer,
         .collectable = "board/large_obstacle_1",
         .layers = {"board/large_obstacle_1", "board/large_obstacle_2", "board/large_obstacle_3"}},
        /* 1, a bird bath in a hedge */
        {.type = MultiStage,
         .collectable = "board/bath",
         .layers = {"board/bath", "board/hedge_1", "board/hedge_2", "board/hedge_3"}},
        /* 2, a lantern with a fruit */
        {.type = ColorChanging,
         .collectable = "board/lantern",
         .layers = {"board/lantern", "board/lantern", "board/lantern"}},
        /* 3, a chest in irons */
        {.type = MultiLayerPwrup,
         .collectable = "board/chest_1",
         .layers = {"board/chest_1", "board/chest_2", "board/chest_3"}},
        /* 4, a pumpkin with sweets */
        {.type = MultiStagePinata,
         .collectable = "board/sweets",
         .layers = {"board/sweets", "board/pumpkin_1", "board/pumpkin_2", "board/pumpkin_3"}},
        /* 5, jars on a shelf */
        {.type = MultiLayerColored,
         .collectable = "board/shelf_full",
         .layers = {"board/jar", "board/jar", "board/jar", "board/jar"},
         .shelf = "board/shelf"},
        /* 6, a hedgehog in the leaves, perhaps */
        {.type = MultiStageHidden,
         .collectable = "board/hedgehog",
         .layers = {"board/leaves_0", "board/leaves_1", "board/leaves_2"}},
        /* 7, a tall shelf */
        {.type = MultiLayerColored_v2,
         .collectable = "board/rack_full",
         .colSpan = 1,
         .rowSpan = 3,
         .layers = {"board/jar", "board/jar", "board/jar"},
         .shelf = "board/rack",
         .bOrderedCollection = true},
        /* 8, preserves packed into each other */
        {.type = MultiStageColored,
         .collectable = "board/basket",
         .layers = {"board/basket", "board/basket", "board/basket", "board/basket"}},
        /* 9 to 12, a hedge that the shears shorten */
        bar(ShrinkingObstable, RIGHT_TO_LEFT),
        bar(ShrinkingObstable, LEFT_TO_RIGHT),
        bar(ShrinkingObstable, BOTTOM_TO_TOP),
        bar(ShrinkingObstable, TOP_TO_BOTTOM),
        /* 13 to 16, the same with thorns */
        bar(ShrinkingObstablePwrup, RIGHT_TO_LEFT),
        bar(ShrinkingObstablePwrup, LEFT_TO_RIGHT),
        bar(ShrinkingObstablePwrup, BOTTOM_TO_TOP),
        bar(ShrinkingObstablePwrup, TOP_TO_BOTTOM),
    };
    return prefabs;
}

}  // namespace brisklane
