#pragma once

#include <memory>
#include <vector>

#include "board/goals/HoldsGoals.h"
#include "board/objects/HitBatches.h"

namespace brisklane {

class LargeObstacle;
struct TargetData;

// The obstacles that cover several cells: crates, shrinking hedges and the like.
class LargeObstacleManager : public HoldsGoals {
public:
    explicit LargeObstacleManager(LevelManager& level);
    ~LargeObstacleManager() override;

    // Forgets those of the last board.
    void Reset();
    // Called once the cells stand.
    void CreateObstacles();
    void CreatePictures();

    void OnSquareHit(Square& square, bool byPowerup, int matchClr, Square* triggerSq);
    // Adds the cells at which a propeller should hit the obstacle on the cell, for an open goal.
    void AddPropellerTargets(const TargetData& goal, const Square& square, bool ignoreLayerAndStage,
                             std::vector<Cell>& found) const;
    float GetPartialCompletion(TargetType type) const override;
    // Obstacles that change their colour take the next one: after every cascade that the player began.
    void UpdateColorChangerLayers();

private:
    Routine WorkOff(CellHits hits);
    void RemoveSurplusCollectables();

    LevelManager& level;
    std::vector<std::unique_ptr<LargeObstacle>> largeObstacles;
    HitBatches batches;
};

}  // namespace brisklane
