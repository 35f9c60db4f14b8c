#pragma once

#include <boost/describe/enum.hpp>
#include <vector>

#include "board/BoardData.h"

namespace brisklane {

// Level texts name these types by their numbers: never reorder.
BOOST_DEFINE_ENUM_CLASS(ObstacleType, MultiLayer, MultiStage, ColorChanging, MultiLayerPwrup, MultiStagePinata,
                        MultiLayerColored, MultiStageHidden, MultiLayerColored_v2, MultiStageColored, ShrinkingObstable,
                        ShrinkingObstablePwrup)

// What all large obstacles of a type have in common: one row of the table in ObstaclePrefab.cpp.
struct ObstacleKind {
    ObstacleType type = ObstacleType::MultiLayer;
    TargetType goal = TargetType::NONE;
    // Matches do nothing to it.
    bool byPowerupOnly = false;
    // Its layers have colours of the level, and a match perhaps counts only in one of them.
    bool isColored = false;
    bool byColorOnly = false;
    // Only its end counts for the goal, and not every layer.
    bool isMultiStage = false;
    // A bar, which gets shorter.
    bool isShrinking = false;
};
const ObstacleKind& KindOf(ObstacleType type);
SquareTypes GetObstacleSquareType(ObstacleType type);

// A large obstacle as the list of LargeObstaclePrefabs describes it.
struct ObstaclePrefab {
    // Its number in level texts.
    int prefabIndx = 0;
    ObstacleType type = ObstacleType::MultiLayer;
    // The goal's picture; it also flies there, unless that is a fruit of the layer's colour.
    const char* collectable = "";
    int colSpan = 2;
    int rowSpan = 2;
    // The lowest first; only the top one is seen.
    std::vector<const char*> layers;
    // Where there is a shelf, all layers are seen, side by side on it.
    const char* shelf = nullptr;
    // Layers go from the top down only.
    bool bOrderedCollection = false;
    // From the first cell of a bar to its next one. It gets shorter the other way.
    Coord way{1, 0};
};

const std::vector<ObstaclePrefab>& LargeObstaclePrefabs();

}  // namespace brisklane
