#pragma once

#include "engine/core/Routine.h"

namespace brisklane {

class LevelManager;
struct ContinueConfigNew;

// What the player has paid for, in one way or another.
struct SoldContinue {
    int ExtraMoves = 5;
    int ExtraSecs = 30;  // in place of moves, in a timed level
    // The boosters of the offer for adverts come along, not those of the offer for coins.
    bool WithAd = false;
    int CoinsSpent = 0;
    int AdsWatched = 0;
};

// Going on with a level whose limit is used up: what is offered, and what was taken so far.
class Continues {
public:
    explicit Continues(LevelManager& level) : level(level) {}

    void Reset();

    // --- the offers
    // What is offered after the last failure, and what at any tier; nullptr while there is no such table.
    const ContinueConfigNew* GetContinueConfingNew() const;
    const ContinueConfigNew* GetContinueConfing(int tier) const;
    // Whether adverts may pay for extra moves: drawn anew for each board.
    bool ShouldShowExtraMovesAds = false;

    // The limit is used up, and the player has neither gone on nor given up.
    bool isAwaited = false;
    // Takes what was sold, whenever that comes: a level that waits goes on, and one that is played gets more. False,
    // and nothing happens, when it is over.
    bool Continue(const SoldContinue& sold);
    bool extraMovesWithAd = false;  // the last continue was paid for with adverts

    // --- counts of this board
    int nCurrLevelFails = 0;
    int nRetryAttempt = 0;
    int nRetryCoinsSpent = 0;
    int nRetryAdwatch = 0;
    // Moves that were sold, on all boards of this scene together.
    int nAdditionalMoves = 0;

private:
    // Shows the extra moves or seconds over the board, then lets them fly into the counter.
    void ShowGain(int gain);
    // Answers the moves or seconds.
    int Count(const SoldContinue& sold);
    engine::Routine ContinueWithExtraMoves(int gain);

    LevelManager& level;
    engine::RoutineHandle goingOn;
    int shownGain = 0;
};

}  // namespace brisklane
