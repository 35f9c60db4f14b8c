#pragma once

#include "engine/core/Routine.h"

namespace brisklane {

class LevelManager;
struct ContinueConfigNew;

struct ContinuePurchase {
    int ExtraMoves = 5;
    int ExtraSecs = 30;  // instead of moves, in a timed level
    // True if the player has watched ads for it. Decides which of the offer's boosters come with it.
    bool WithAd = false;
    int CoinsSpent = 0;
    int AdsWatched = 0;
};

// The offers to continue a level whose limit is used up, and the player's purchases so far.
class Continues {
public:
    explicit Continues(LevelManager& level) : level(level) {}

    void Reset();

    // --- the offers
    // The offer after the last failure, and the offer at any tier. `nullptr` if none are configured.
    const ContinueConfigNew* GetContinueConfingNew() const;
    const ContinueConfigNew* GetContinueConfing(int tier) const;
    // True if the player can get extra moves for watching ads. Drawn at random for each board.
    bool ShouldShowExtraMovesAds = false;

    // True while the limit is used up, and the player has neither continued nor given up.
    bool isAwaited = false;
    // Applies a purchase, whenever it arrives. If the level is waiting, it continues; if it is being played, the player
    // gets more moves or seconds. Returns false and does nothing if the level is over.
    bool Continue(const ContinuePurchase& sold);
    bool extraMovesWithAd = false;

    // --- counts for this board
    int nCurrLevelFails = 0;
    int nRetryAttempt = 0;
    int nRetryCoinsSpent = 0;
    int nRetryAdwatch = 0;
    // Moves that were sold on all boards since the scene was loaded.
    int nAdditionalMoves = 0;

private:
    void ShowGain(int gain);
    // Updates the counts, and returns the number of extra moves or seconds.
    int Count(const ContinuePurchase& sold);
    engine::Routine ContinueWithExtraMoves(int gain);

    LevelManager& level;
    engine::RoutineHandle continuing;
    int shownGain = 0;
};

}  // namespace brisklane
