#pragma once

#include <vector>

#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;

// The first level whose leftover moves turn into power-ups.
constexpr int bonusGameActivationLevel = 2;

// A won level's last show: leftover moves turn into power-ups, which fire and pay coins.
class BonusPhase {
public:
    explicit BonusPhase(LevelManager& level) : level(level) {}

    // Builds the goal bar and the coin counter for a new board.
    void InitTargetsAndBonus();
    void Start();
    // The player pressed: straight to the result, with the coins that the rest would have paid. Heard from the moment
    // on in which the hint is shown.
    void SkipPreWin();
    // Coins for a piece that was destroyed during the show.
    void PayFor(ItemsTypes type, const Square& square);
    bool CanSkip() const { return canSkip; }

    // The coins that the level pays.
    int bonusCount = 0;
    // The start of the level takes a life, which its win gives back.
    void TakeLife();
    void ReturnLife();
    bool HasTakenLife() const { return lifeTaken; }

private:
    Routine PreWinAnimationsCor();
    Routine Show();
    Routine ConvertLeftovers(std::vector<Ref<Item>> picked);
    Routine Convert(Ref<Item> item, ItemsTypes type, Vec2 from, bool bendsRight);
    Routine DetonateAll();
    Routine UntilQuiet();
    Routine CollectBonus(Vec2 from);
    void End();
    std::vector<Ref<Item>> PickForConversion();
    ItemsTypes GetBonusPowerType() const;
    void UpdateLevelItemsDestroyedForRemainingMoves(int remaining) const;

    LevelManager& level;
    RoutineHandle corPreWin;
    bool lifeTaken = false;
    bool canSkip = false;
    bool bSkipPreWin = false;
    // Picked and not yet converted.
    int nItemConversionRemaining = 0;
    int totalBonusCountOnSkip = 0;
};

}  // namespace brisklane
