/*
 * Holds two constant tables: the rules for each type of obstacle, and the obstacles that a level
 * text can name by number. Several prefabs can share one type, as the hedges do, so code that has
 * a prefab looks up its rules through KindOf. The type also leads to a goal, and the goal to the
 * type of the covered squares.
 */
#include "board/objects/ObstaclePrefab.h"

#include "board/goals/GoalKinds.h"
#include "engine/core/EnumTable.h"

namespace brisklane {

namespace {

// The rows must be in the order of `ObstacleType`, because `KindOf` uses the type as an index. A
// flag that a row leaves out is false, so `MultiLayer` takes hits from both matches and power-ups
// and counts every layer.
constexpr ObstacleKind obstacleKinds[] = {
    {.type = ObstacleType::MultiLayer, .goal = TargetType::LO_MULTILAYER},
    {.type = ObstacleType::MultiStage, .goal = TargetType::LO_MULTISTAGE, .isMultiStage = true},
    {.type = ObstacleType::ColorChanging, .goal = TargetType::LO_COLORCHANGING, .isColored = true, .byColorOnly = true},
    {.type = ObstacleType::MultiLayerPwrup, .goal = TargetType::LO_MULTILAYER_PWRUP, .byPowerupOnly = true},
    {.type = ObstacleType::MultiStagePinata, .goal = TargetType::LO_MULTISTAGE_PINATA, .isMultiStage = true},
    {.type = ObstacleType::MultiLayerColored,
     .goal = TargetType::LO_MULTILAYER_COLORED,
     .isColored = true,
     .byColorOnly = true},
    {.type = ObstacleType::MultiStageHidden, .goal = TargetType::LO_MULTISTAGE_HIDDEN, .isMultiStage = true},
    {.type = ObstacleType::MultiLayerColored_v2,
     .goal = TargetType::LO_MULTILAYER_COLORED_V2,
     .isColored = true,
     .byColorOnly = true},
    {.type = ObstacleType::MultiStageColored,
     .goal = TargetType::LO_MULTISTAGE_COLORED,
     .isColored = true,
     .isMultiStage = true},
    {.type = ObstacleType::ShrinkingObstable, .goal = TargetType::LO_SHRINKING_OBSTACLE, .isShrinking = true},
    {.type = ObstacleType::ShrinkingObstablePwrup,
     .goal = TargetType::LO_SHRINKING_OBSTACLE_PWRUP,
     .byPowerupOnly = true,
     .isShrinking = true},
};
// Checked at compile time, because `KindOf` doesn't check its index.
static_assert(HasRowForEach<ObstacleType>(obstacleKinds));

}  // namespace

// `ColorChanging` has the value 2, for example, and gets the third row.
const ObstacleKind& KindOf(ObstacleType type) { return obstacleKinds[static_cast<std::size_t>(type)]; }

// Goes through the goal, so a new type also needs a goal that `GetTargetSquareType` can turn into
// squares.
SquareTypes GetObstacleSquareType(ObstacleType type) { return GetTargetSquareType(KindOf(type).goal); }

// The list is built at the first call and lives until the program ends, so pointers to its prefabs
// stay valid.
const std::vector<ObstaclePrefab>& LargeObstaclePrefabs() {
    using enum ObstacleType;
    const auto longHedge = [](int prefabIndx, ObstacleType type, Coord direction) {
        const char* image = type == ShrinkingObstable ? "board/long_hedge" : "board/thorny_hedge";
        // The span is a single cell, because the length isn't part of the prefab: the stage in the
        // level text sets it, and the cells follow `direction`. One layer image is enough, since
        // it is repeated for each cell after the first.
        return ObstaclePrefab{.prefabIndx = prefabIndx,
                              .type = type,
                              .collectable = type == ShrinkingObstable ? "board/shears" : image,
                              .colSpan = 1,
                              .rowSpan = 1,
                              .layers = {image},
                              .direction = direction};
    };
    // Fields that are left out keep their defaults: two by two cells, no shelf, and layers in any
    // order. The size of `layers` is the highest number of layers, so an image is repeated where
    // they look alike, as for the lantern. In multi-stage obstacles, the first image is the object
    // itself and the others cover it: stage 0 shows a bath without hedges.
    static const std::vector<ObstaclePrefab> prefabs = {
        {.prefabIndx = 0,
         .type = MultiLayer,
         .collectable = "board/crate_1",
         .layers = {"board/crate_1", "board/crate_2", "board/crate_3"}},
        {.prefabIndx = 1,
         .type = MultiStage,
         .collectable = "board/bath",
         .layers = {"board/bath", "board/hedge_1", "board/hedge_2", "board/hedge_3"}},
        {.prefabIndx = 2,
         .type = ColorChanging,
         .collectable = "board/lantern",
         .layers = {"board/lantern", "board/lantern", "board/lantern"}},
        {.prefabIndx = 3,
         .type = MultiLayerPwrup,
         .collectable = "board/chest_1",
         .layers = {"board/chest_1", "board/chest_2", "board/chest_3"}},
        {.prefabIndx = 4,
         .type = MultiStagePinata,
         .collectable = "board/sweets",
         .layers = {"board/sweets", "board/pumpkin_1", "board/pumpkin_2", "board/pumpkin_3"}},
        {.prefabIndx = 5,
         .type = MultiLayerColored,
         .collectable = "board/shelf_full",
         .layers = {"board/jar", "board/jar", "board/jar", "board/jar"},
         .shelf = "board/shelf"},
        // Leaves that may hide a hedgehog.
        {.prefabIndx = 6,
         .type = MultiStageHidden,
         .collectable = "board/hedgehog",
         .layers = {"board/leaves_0", "board/leaves_1", "board/leaves_2"}},
        {.prefabIndx = 7,
         .type = MultiLayerColored_v2,
         .collectable = "board/rack_full",
         .colSpan = 1,
         .rowSpan = 3,
         .layers = {"board/jar", "board/jar", "board/jar"},
         .shelf = "board/rack",
         .bOrderedCollection = true},
        {.prefabIndx = 8,
         .type = MultiStageColored,
         .collectable = "board/basket",
         .layers = {"board/basket", "board/basket", "board/basket", "board/basket"}},
        longHedge(9, ShrinkingObstable, {1, 0}),
        longHedge(10, ShrinkingObstable, {-1, 0}),
        longHedge(11, ShrinkingObstable, {0, 1}),
        longHedge(12, ShrinkingObstable, {0, -1}),
        // With thorns, so that only power-ups can shorten them.
        longHedge(13, ShrinkingObstablePwrup, {1, 0}),
        longHedge(14, ShrinkingObstablePwrup, {-1, 0}),
        longHedge(15, ShrinkingObstablePwrup, {0, 1}),
        longHedge(16, ShrinkingObstablePwrup, {0, -1}),
    };
    return prefabs;
}

}  // namespace brisklane
