#pragma once

#include <memory>
#include <vector>

#include "board/goals/GoalItemHolder.h"
#include "board/objects/HitBatches.h"

namespace brisklane {

class LargeObstacle;
struct TargetData;

class LargeObstacleManager : public GoalItemHolder {
public:
    explicit LargeObstacleManager(LevelManager& level);
    ~LargeObstacleManager() override;

    void Reset();
    // Call this after creating the cells.
    void CreateObstacles();
    void CreateImages();

    void OnSquareHit(Square& square, bool byPowerup, int matchClr, Square* triggerSq);
    // Adds the cells where propellers should hit the obstacle on this cell, if it counts for an unfinished goal.
    void AddPropellerTargets(const TargetData& goal, const Square& square, bool ignoreLayerAndStage,
                             std::vector<Cell>& found) const;
    float GetPartialCompletion(TargetType type) const override;
    // Gives colour-changing obstacles their next colour. Called after each cascade, except before the first move.
    void UpdateColorChangerLayers();

private:
    Routine ProcessBatch(CellHits hits);
    void RemoveSurplusCollectables();

    LevelManager& level;
    std::vector<std::unique_ptr<LargeObstacle>> largeObstacles;
    HitBatches batches;
};

}  // namespace brisklane
