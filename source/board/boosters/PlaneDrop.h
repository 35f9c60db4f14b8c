#pragma once

#include "board/pieces/Item.h"

namespace brisklane {

// A plane that crosses the board at the start of a level, and drops power-ups for a running event.
class PlaneDrop {
public:
    explicit PlaneDrop(LevelManager& level) : level(level) {}

    // Returns true if a plane will cross this level. The player can't move until it has gone.
    bool Announce();
    engine::Routine corCreateNPCPlanePowerups();

private:
    // `nullptr` if the board isn't rendered.
    WeakRef<SceneObject> ShowPlane();
    engine::Routine DropAll();
    engine::Routine Drop(WeakRef<Item> piece, ItemsTypes powerup, Vec2 from);

    LevelManager& level;
    std::vector<ItemsTypes> powerups;
};

}  // namespace brisklane
