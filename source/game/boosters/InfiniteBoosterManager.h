#pragma once

#include "engine/core/Clock.h"
#include "game/BoostType.h"

namespace brisklane {

// Boosters that cost nothing for a while. They stand in the player's profile alone, so there is nothing to load, and
// one that is over is forgotten when it is next asked about.
class InfiniteBoosterManager {
public:
    // Prolongs a running one, else starts now.
    static void AddBooster(BoostType boostType, int duration);  // seconds
    static bool IsActive(BoostType boostType);
    // When a booster that is active ends.
    static engine::Moment GetEndTime(BoostType boostType);
};

}  // namespace brisklane
