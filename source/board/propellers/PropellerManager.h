#pragma once

#include "board/propellers/PropellerTargets.h"
#include "engine/core/Geometry.h"
#include "engine/core/WeakRef.h"

namespace brisklane {

class Propeller;

class PropellerManager {
public:
    explicit PropellerManager(LevelManager& level) : level(level), targets(level) {}

    // Starts a propeller at a position in the world. It can carry a rocket or a bomb, which then fires at the target.
    // If `source` is `nullptr`, the hit counts as a blast from the target cell itself.
    void CreatePropeller(Square* source, engine::Vec2 place, float delay = 0,
                         ItemsTypes carried = ItemsTypes::PROPELLER);
    // Fires a propeller on the board. It hits the cells around it, then takes off.
    void Fire(Item& item, eBlastType blastType);
    void OnPropellerDestroy(const Propeller& propeller);
    // Call this after a hit on a cell. If no goal needs the cell any more, the first propeller on its way there gets
    // another target.
    void SquareHitCallback(Square& square);
    // Call this after each move, so that the next one chooses new targets.
    void ResetTargetSquares() { targets.Reset(); }
    void Reset();

    // In the order in which they started.
    std::vector<engine::WeakRef<Propeller>> activePropellers;

private:
    LevelManager& level;
    PropellerTargets targets;
};

}  // namespace brisklane
