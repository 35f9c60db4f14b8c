#pragma once

namespace brisklane {

// The progress in running events that the player would lose by leaving the level now.
struct LevelStakes {
    int powerRushTier = 0;
    int questItems = 0;
    int tickets = 0;

    static LevelStakes Now();
    bool Any() const { return powerRushTier > 0 || questItems > 0 || tickets > 0; }
};

}  // namespace brisklane
