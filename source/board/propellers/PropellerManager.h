#pragma once

#include <vector>

#include "board/BoardTypes.h"
#include "engine/core/Geometry.h"
#include "engine/core/Ref.h"

namespace engine {
class SceneObject;
}

namespace brisklane {

class LevelManager;
class Square;

// The propellers in the air, each on its way to a goal.
class PropellerManager {
public:
    explicit PropellerManager(LevelManager& level) : level(level) {}

    // Starts one at a place of the world. It may carry a rocket or a bomb, which then also fires at its goal.
    void CreatePropeller(Square* source, engine::Vec2 place, float delay = 0,
                         ItemsTypes carried = ItemsTypes::PROPELLER);
    bool IsAnyPropellerActive() const;
    // The move is over: the next one chooses its goals anew.
    void ResetTargetSquares() {}
    // A layer of the cell has gone.
    void SquareHitCallback(Square& /*square*/) {}

    // In the order of their start.
    struct Propeller {
        engine::Ref<engine::SceneObject> object;
        engine::Ref<Square> target;
    };
    std::vector<Propeller> activePropellers;

private:
    Square* ChooseTarget() const;

    LevelManager& level;
};

}  // namespace brisklane
