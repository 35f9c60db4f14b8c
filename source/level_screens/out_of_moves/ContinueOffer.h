#pragma once

#include <optional>

#include "game/config/records/ExtraMovesConfig.h"

namespace brisklane {

struct ContinueOffer {
    ContinueConfigNew terms;
    int tier = 1;  // 1 for the first continue in this level, at most 5

    // `nullopt` if no offer is configured for the running level.
    static std::optional<ContinueOffer> Now();
    static int LosingStreak();
};

// Returns more moves for the same price if the player has lost several times in a row.
int MovesAfterLosses(int moves, int losses, const ExtraMoveMultiplierConfig& config);

// The tier of the next continue, from 1 to 5, as in the names of ad placements.
int AdTier(int continuesTaken);
// Loads the ads for the next continue, after `continuesTaken` earlier ones.
void PreloadAds(int continuesTaken);

}  // namespace brisklane
