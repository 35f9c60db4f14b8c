#pragma once

#include "board/pieces/Item.h"

namespace brisklane {

// A plane crosses the board at the start of a level and drops the power-ups that a running event brings.
class PlaneDrop {
public:
    explicit PlaneDrop(LevelManager& level) : level(level) {}

    // Whether a plane comes to this level: until it has gone, the player only looks.
    bool Announce();
    engine::Routine corCreateNPCPlanePowerups();

private:
    // The plane's picture; none while nobody can see the board.
    WeakRef<SceneObject> ShowPlane();
    engine::Routine DropAll();
    engine::Routine Drop(WeakRef<Item> piece, ItemsTypes powerup, Vec2 from);

    LevelManager& level;
    std::vector<ItemsTypes> powerups;
};

}  // namespace brisklane
