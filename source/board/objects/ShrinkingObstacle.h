#pragma once

#include "board/objects/LargeObstacle.h"

namespace brisklane {

// A hedge that loses its last cell with every hit. When only its first cell is left, the shears in it fly to the goal.
class ShrinkingObstacle : public LargeObstacle {
public:
    ShrinkingObstacle(LevelManager& level, const ObstaclePrefab& prefab, std::vector<Square*> squares)
        : LargeObstacle(level, prefab, std::move(squares)) {}

    int LayersLeft() const override { return static_cast<int>(squares.size()) - 1; }

protected:
    bool TakeHit(bool byPowerup, const std::vector<int>& matchColors) override;
    void Draw(SceneObject& image) override;
};

}  // namespace brisklane
