#pragma once

#include <boost/describe/enum.hpp>
#include <vector>

#include "board/BoardData.h"

namespace brisklane {

// Level texts store the numbers of these types, so never reorder them.
BOOST_DEFINE_ENUM_CLASS(ObstacleType, MultiLayer, MultiStage, ColorChanging, MultiLayerPwrup, MultiStagePinata,
                        MultiLayerColored, MultiStageHidden, MultiLayerColored_v2, MultiStageColored, ShrinkingObstable,
                        ShrinkingObstablePwrup)

// The properties of a type of large obstacles: one row of the table in ObstaclePrefab.cpp.
struct ObstacleKind {
    ObstacleType type = ObstacleType::MultiLayer;
    TargetType goal = TargetType::NONE;
    bool byPowerupOnly = false;
    // `isColored`: the layers have colours of the level. `byColorOnly`: a match has no effect unless it has one of
    // these colours.
    bool isColored = false;
    bool byColorOnly = false;
    // True if only the last layer counts for the goal, instead of every layer.
    bool isMultiStage = false;
    // True for a hedge, which gets shorter with each hit.
    bool isShrinking = false;
};
const ObstacleKind& KindOf(ObstacleType type);
SquareTypes GetObstacleSquareType(ObstacleType type);

// The description of a large obstacle (see `LargeObstaclePrefabs`).
struct ObstaclePrefab {
    // Its number in level texts.
    int prefabIndx = 0;
    ObstacleType type = ObstacleType::MultiLayer;
    // The image of the goal. It also flies to the goal, unless the layer has a colour: then a fruit of this colour
    // flies.
    const char* collectable = "";
    int colSpan = 2;
    int rowSpan = 2;
    // From the lowest to the highest. Only the top one is visible.
    std::vector<const char*> layers;
    // If not `nullptr`, all layers are visible, side by side on this shelf.
    const char* shelf = nullptr;
    // True if layers can only be removed from top to bottom.
    bool bOrderedCollection = false;
    // For hedges: the direction from the first cell to the next one. The hedge gets shorter from its other end.
    Coord direction{1, 0};
};

const std::vector<ObstaclePrefab>& LargeObstaclePrefabs();

}  // namespace brisklane
