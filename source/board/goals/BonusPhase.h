#pragma once

#include <vector>

#include "board/pieces/Square.h"

namespace brisklane {

struct WonLevel;

// The first level whose leftover moves turn into power-ups.
constexpr int bonusGameActivationLevel = 2;

// A won level's last show: leftover moves turn into power-ups, which fire and pay coins. What it brings is decided
// before it begins: it counts up to that, however much of it is seen.
class BonusPhase {
public:
    explicit BonusPhase(LevelManager& level) : level(level) {}

    // Builds the goal bar and the coin counter for a new board.
    void InitTargetsAndBonus();
    // All goals are met: every leftover move is worth its points, and so is every power-up that it becomes or that is
    // on the board, with a coin.
    WonLevel Decide();
    void Start();
    // The player pressed: straight to the result. Heard from the moment on in which the hint is shown.
    void SkipPreWin();
    // Points and coins for a piece that was destroyed during the show.
    void PayFor(ItemsTypes type, const Square& square);
    bool CanSkip() const { return canSkip; }

    // The coins that the level pays, as far as they have been shown.
    int bonusCount = 0;
    // The start of the level takes a life, which its win gives back.
    void TakeLife();
    void ReturnLife();
    bool HasTakenLife() const { return lifeTaken; }

private:
    Routine PreWinAnimationsCor();
    Routine Show();
    Routine ConvertLeftovers();
    Routine Convert(WeakRef<Item> item, ItemsTypes type, Vec2 from, bool bendsRight);
    Routine DetonateAll();
    Routine UntilQuiet();
    Routine CollectBonus(Vec2 from);
    void OnPreWinEnd();
    // A leftover move turns a piece into a power-up.
    struct Leftover {
        WeakRef<Item> item;
        ItemsTypes becomes;
    };
    std::vector<Leftover> PickForConversion() const;
    ItemsTypes GetBonusPowerType() const;
    void UpdateLevelItemsDestroyedForRemainingMoves(int remaining) const;

    LevelManager& level;
    RoutineHandle corPreWin;
    bool lifeTaken = false;
    bool canSkip = false;
    bool isSkipped = false;
    std::vector<Leftover> picked;
    // Pieces that a leftover move has yet to turn into a power-up.
    int conversionsLeft = 0;
    // Coins that power-ups have yet to throw.
    int coinsToThrow = 0;
    int totalBonusCountOnSkip = 0;
};

}  // namespace brisklane
