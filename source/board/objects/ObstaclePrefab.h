#pragma once

#include <boost/describe/enum.hpp>
#include <vector>

#include "board/BoardTypes.h"

namespace brisklane {

// Numbers stand in level texts.
BOOST_DEFINE_ENUM_CLASS(ObstacleType, MultiLayer, MultiStage, ColorChanging, MultiLayerPwrup, MultiStagePinata,
                        MultiLayerColored, MultiStageHidden, MultiLayerColored_v2, MultiStageColored, ShrinkingObstable,
                        ShrinkingObstablePwrup)

// The way in which a bar shrinks towards its first cell.
BOOST_DEFINE_ENUM_CLASS(eAlignmentType, RIGHT_TO_LEFT, LEFT_TO_RIGHT, BOTTOM_TO_TOP, TOP_TO_BOTTOM)

TargetType GetObstacleTarget(ObstacleType type);
SquareTypes GetObstacleSquareType(ObstacleType type);
bool IsShrinking(ObstacleType type);
bool IsHitByPowerupOnly(ObstacleType type);
// Its layers have colours of the level.
bool IsColored(ObstacleType type);
// A match counts only in the colour of a layer.
bool IsHitByColor(ObstacleType type);
// Only its end counts for the goal, and not every layer.
bool IsMultiStage(ObstacleType type);

// A large obstacle as the list of LargeObstaclePrefabs describes it.
struct ObstaclePrefab {
    ObstacleType type = ObstacleType::MultiLayer;
    // The goal's picture; it also flies there, unless that is a fruit of the layer's colour.
    const char* collectable = "";
    int colSpan = 2;
    int rowSpan = 2;
    // The lowest first; only the top one is seen.
    std::vector<const char*> layers;
    // In its place, all layers are seen, side by side on this.
    const char* shelf = nullptr;
    // Layers go from the top down only.
    bool bOrderedCollection = false;
    eAlignmentType alignmentType = eAlignmentType::RIGHT_TO_LEFT;
};

// Level texts name them by their place in this list.
const std::vector<ObstaclePrefab>& LargeObstaclePrefabs();

}  // namespace brisklane
