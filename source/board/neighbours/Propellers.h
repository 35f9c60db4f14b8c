#pragma once

#include "board/BoardTypes.h"
#include "board/neighbours/Neighbour.h"
#include "engine/core/Geometry.h"

namespace brisklane {

class Square;

// The propellers in the air, each on its way to a goal.
class Propellers : public Neighbour<Propellers> {
public:
    // Starts one at a place of the world. It may carry a rocket or a bomb, which then also fires at its goal.
    virtual void CreatePropeller(Square* /*source*/, engine::Vec2 /*place*/, float /*delay*/ = 0,
                                 ItemsTypes /*carried*/ = ItemsTypes::PROPELLER) {}
    virtual bool IsAnyPropellerActive() { return false; }
    virtual void ResetTargetSquares() {}
    virtual void SquareHitCallback(Square& /*square*/) {}
};

}  // namespace brisklane
