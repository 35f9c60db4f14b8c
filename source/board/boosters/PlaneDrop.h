#pragma once

#include "board/pieces/Item.h"

namespace brisklane {

class LevelManager;

// A plane crosses the board at the start of a level and drops the power-ups that a running event brings.
class PlaneDrop {
public:
    explicit PlaneDrop(LevelManager& level) : level(level) {}

    engine::Routine corCreateNPCPlanePowerups();

private:
    // None while nobody can see it.
    Ref<SceneObject> ShowPlane();
    engine::Routine DropAll(std::vector<ItemsTypes> powerups);
    engine::Routine Drop(Ref<Item> piece, ItemsTypes powerup, Vec2 from);

    LevelManager& level;
};

}  // namespace brisklane
