#pragma once

#include "board/cascade/PowerupSeeds.h"
#include "engine/core/Geometry.h"

namespace brisklane {
using namespace engine;

class LevelManager;

// Power-ups, and patterns one swap away from one, that a refill brings along.
class PowerupSeeder {
public:
    explicit PowerupSeeder(LevelManager& level);

    // Their `currFallGen` opens a refill to them.
    PowerupSeeds& powerups;
    PowerupSeeds& patterns;

    // The player has moved: there may come as many again.
    void OnMove();
    // The kinds that may still come in this refill.
    void BeginRefill();
    // A power-up formed on the board.
    void UpdateOnPowerupsGenerated(ItemsTypes type, Vec2 spawnPosition);

private:
    LevelManager& level;
};

}  // namespace brisklane
