#pragma once

#include <string_view>
#include <vector>

#include "board/BoardData.h"
#include "engine/core/Geometry.h"

namespace brisklane {

class LevelConfig;
class LevelManager;
class Square;
struct TargetData;

// The obstacles that cover several cells: crates, shrinking bars and the like. A level without any is never held up.
class LargeObstacleManager {
public:
    explicit LargeObstacleManager(LevelManager& level) : level(level) {}

    // --- in the order in which a level asks
    // Its own line of the level's text; the cells are not built yet.
    void LoadLargeObstacles(std::string_view /*text*/) {}
    // Marks the cells under the obstacles.
    void FixSquaresObstacleType(LevelConfig& /*text*/) {}
    // The cells stand.
    void CreateObstacles() {}

    void OnSquareHit(Square& /*square*/, bool /*byPowerup*/, int /*matchClr*/, Square* /*triggerSq*/) {}
    // Hits are being worked off: the cascade waits.
    bool IsProcessing() const { return false; }
    // The cell under the pointer, of the obstacle that covers `square`; else `square`.
    Square& GetSqHit(engine::Vec2 /*worldPoint*/, Square& square) const { return square; }
    // Adds the cells at which a propeller should hit the obstacle on the cell, for an open goal.
    void AddPropellerTargets(const TargetData& /*goal*/, const Square& /*square*/, bool /*ignoreLayerAndStage*/,
                             std::vector<Cell>& /*found*/) const {}
    // Of a goal, from 0 to 1.
    float GetPartialCompletion(TargetType /*type*/) const { return 0; }
    // After every cascade that the player began.
    void UpdateColorChangerLayers() {}

private:
    LevelManager& level;
};

}  // namespace brisklane
