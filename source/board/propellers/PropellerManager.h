#pragma once

#include "board/propellers/PropellerTargets.h"
#include "engine/core/Geometry.h"
#include "engine/core/WeakRef.h"

namespace brisklane {

class Propeller;

// The propellers in the air, each on its way to a goal.
class PropellerManager {
public:
    explicit PropellerManager(LevelManager& level) : level(level), targets(level) {}

    // Starts one at a place of the world. It may carry a rocket or a bomb, which then also fires at its goal. Without a
    // source the hit counts as the target's own.
    void CreatePropeller(Square* source, engine::Vec2 place, float delay = 0,
                         ItemsTypes carried = ItemsTypes::PROPELLER);
    // The power-up of this kind goes off: it blasts the small cross around it and takes off.
    void Fire(Item& item, eBlastType blastType);
    void OnPropellerDestroy(const Propeller& propeller);
    // A layer of the cell has gone.
    void SquareHitCallback(Square& square);
    // The move is over: the next one chooses its goals anew.
    void ResetTargetSquares() { targets.Reset(); }
    void Reset();

    // In the order of their start.
    std::vector<engine::WeakRef<Propeller>> activePropellers;

private:
    LevelManager& level;
    PropellerTargets targets;
};

}  // namespace brisklane
