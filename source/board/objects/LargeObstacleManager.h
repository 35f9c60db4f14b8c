#pragma once

#include <memory>
#include <vector>

#include "board/goals/HoldsGoals.h"
#include "board/objects/HitBatches.h"

namespace brisklane {

class LargeObstacle;
struct TargetData;

// The obstacles on the board that cover several cells, such as crates and shrinking hedges.
class LargeObstacleManager : public HoldsGoals {
public:
    explicit LargeObstacleManager(LevelManager& level);
    ~LargeObstacleManager() override;

    void Reset();
    // Call this after creating the cells.
    void CreateObstacles();
    void CreatePictures();

    void OnSquareHit(Square& square, bool byPowerup, int matchClr, Square* triggerSq);
    // Adds the cells where propellers should hit the obstacle on this cell, if it counts for an unfinished goal.
    void AddPropellerTargets(const TargetData& goal, const Square& square, bool ignoreLayerAndStage,
                             std::vector<Cell>& found) const;
    float GetPartialCompletion(TargetType type) const override;
    // Gives colour-changing obstacles their next colour. Call this after each cascade that the player has started.
    void UpdateColorChangerLayers();

private:
    Routine WorkOff(CellHits hits);
    void RemoveSurplusCollectables();

    LevelManager& level;
    std::vector<std::unique_ptr<LargeObstacle>> largeObstacles;
    HitBatches batches;
};

}  // namespace brisklane
