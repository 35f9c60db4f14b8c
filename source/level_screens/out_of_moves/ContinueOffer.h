#pragma once

#include <optional>

#include "game/config/records/ExtraMovesConfig.h"

namespace brisklane {

// The offer for a player who has run out of moves or time.
struct ContinueOffer {
    ContinueConfigNew terms;
    int tier = 1;  // counts the continues of this level, up to the last one with ads

    // Returns the current offer in the running level, or `nullopt` if none is configured.
    static std::optional<ContinueOffer> Now();
    static int LosingStreak();
};

// Gives players who have often lost more moves for the same price.
int MovesAfterLosses(int moves, int losses, const ExtraMoveMultiplierConfig& config);

// Returns the tier in the names of ad placements for the next continue, from 1 to 5.
int AdTier(int continuesTaken);
// Loads the ads for the continue that follows after `continuesTaken`.
void PreloadAds(int continuesTaken);

}  // namespace brisklane
