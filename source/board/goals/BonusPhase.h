#pragma once

#include <vector>

#include "board/pieces/Square.h"

namespace brisklane {

struct WonLevel;

// The first level in which leftover moves turn into power-ups.
constexpr int bonusGameActivationLevel = 2;

// The animation after a win: leftover moves turn into power-ups, which fire and pay coins. All rewards are computed
// before it begins, so they don't depend on how much of it the player watches.
class BonusPhase {
public:
    explicit BonusPhase(LevelManager& level) : level(level) {}

    void InitTargetsAndBonus();
    // Computes the rewards after all goals are reached. There are points for each leftover move, for each power-up that
    // it turns into, and for each power-up on the board. Each of these power-ups also pays a coin.
    WonLevel ComputeRewards();
    void Start();
    // Skips to the result. Does nothing until `CanSkip` returns true.
    void SkipPreWin();
    void PayFor(ItemsTypes type, const Square& square);
    bool CanSkip() const { return canSkip; }

    // The coins that the level pays, as far as the player has seen them arrive.
    int bonusCount = 0;

private:
    Routine PreWinAnimationsCor();
    Routine Show();
    Routine ConvertLeftovers();
    Routine Convert(WeakRef<Item> item, ItemsTypes type, Vec2 from, bool bendsRight);
    Routine DetonateAll();
    Routine UntilIdle();
    Routine CollectBonus(Vec2 from);
    void OnPreWinEnd();
    struct Leftover {
        WeakRef<Item> item;
        ItemsTypes becomes;
    };
    std::vector<Leftover> PickForConversion() const;
    ItemsTypes GetBonusPowerType() const;
    void UpdateLevelItemsDestroyedForRemainingMoves(int remaining) const;

    LevelManager& level;
    RoutineHandle corPreWin;
    bool canSkip = false;
    bool isSkipped = false;
    std::vector<Leftover> picked;
    int conversionsLeft = 0;
    int coinsToThrow = 0;
    int totalBonusCountOnSkip = 0;
};

}  // namespace brisklane
