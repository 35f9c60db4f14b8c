#pragma once

namespace brisklane {

// What running events would lose if the player left the running level now.
struct LevelStakes {
    int powerRushTier = 0;
    int questItems = 0;
    int tickets = 0;

    static LevelStakes Now();
    bool Any() const { return powerRushTier > 0 || questItems > 0 || tickets > 0; }
};

}  // namespace brisklane
