#pragma once

#include <vector>

#include "board/BoardTypes.h"
#include "engine/core/Geometry.h"
#include "engine/core/Neighbour.h"
#include "engine/core/Ref.h"

namespace engine {
class SceneObject;
}

namespace brisklane {

class Square;

// The propellers in the air, each on its way to a goal. These plain ones fly while no room above brings its own.
class Propellers : public engine::Neighbour<Propellers> {
public:
    // Starts one at a place of the world. It may carry a rocket or a bomb, which then also fires at its goal.
    virtual void CreatePropeller(Square* source, engine::Vec2 place, float delay = 0,
                                 ItemsTypes carried = ItemsTypes::PROPELLER);
    virtual bool IsAnyPropellerActive();
    virtual void ResetTargetSquares() {}
    virtual void SquareHitCallback(Square& /*square*/) {}

private:
    struct Flight {
        engine::Ref<engine::SceneObject> propeller;
        engine::Ref<Square> target;
    };
    Square* ChooseTarget();

    std::vector<Flight> flights;
};

}  // namespace brisklane
