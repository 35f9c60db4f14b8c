#pragma once

#include <optional>

#include "game/config/records/ExtraMovesConfig.h"

namespace brisklane {

// What a player is offered who has run out of moves.
struct ContinueOffer {
    ContinueConfigNew terms;
    int tier = 1;  // counts the continues of this level, up to the last one that adverts have places for

    // What the player of the running level is offered now; none while nothing is configured.
    static std::optional<ContinueOffer> Now();
    static int LosingStreak();
};

// Whoever has lost often gets more moves for the same coins.
int MovesAfterLosses(int moves, int losses, const ExtraMoveMultiplierConfig& config);

// The tier, from 1 to 5, that adverts know for the next continue.
int AdTier(int continuesTaken);
// Makes the adverts ready that pay for the continue after so many.
void PreloadAds(int continuesTaken);

}  // namespace brisklane
