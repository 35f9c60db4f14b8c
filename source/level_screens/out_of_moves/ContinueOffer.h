#pragma once

#include "game/config/records/ExtraMovesConfig.h"

namespace brisklane {

// What a player is offered who has run out of moves.
struct ContinueOffer {
    ContinueConfigNew terms;
    int tier = 1;  // counts the continues of this level, up to the last one that adverts have places for

    // For the running level; none while nothing is configured.
    static std::optional<ContinueOffer> Now();
    static int LosingStreak();
};

// Whoever has lost often gets more moves for the same coins.
int MovesAfterLosses(int moves, int losses, const ExtraMoveMultiplierConfig& config);

// From 1 to 5.
int AdvertTier(int continuesTaken);
// Makes the adverts ready that pay for the continue after so many.
void PreloadAdverts(int continuesTaken);

}  // namespace brisklane
