#pragma once

#include "engine/core/Clock.h"
#include "game/BoostType.h"

namespace brisklane {

// Manages boosters that are free for a limited time. Start times and durations are stored in the player's profile. An
// expired one is removed at the next call of `IsActive`.
class InfiniteBoosterManager {
public:
    // Extends the booster's time if it is active. Otherwise starts it now.
    static void AddBooster(BoostType boostType, int duration);  // seconds
    static bool IsActive(BoostType boostType);
    // Only valid while the booster is active.
    static engine::UtcTime GetEndTime(BoostType boostType);
};

}  // namespace brisklane
