#pragma once

#include "board/pieces/Item.h"
#include "game/BoostType.h"

namespace brisklane {

struct ExtraMoveBooster;

// Boosters that stand on the board as power-ups: those chosen before the level, and those that come with a continue.
class PlacedBoosts {
public:
    explicit PlacedBoosts(LevelManager& level) : level(level) {}

    // Places those chosen before the level.
    engine::Routine corSetPreBoosts(float delay);
    void SetContinueBoosts(const std::vector<ExtraMoveBooster>& boosts);
    // Places gifts: so many, drawn by chance from `AdRewardBoosts`, or one of each kind.
    void SetAdRewardBoosts(int total);
    void SetAdRewardPowerups(const std::vector<BoostType>& kinds);
    std::vector<BoostType> AdRewardBoosts{BoostType::Explosive, BoostType::Stripes, BoostType::Rainbow,
                                          BoostType::Propeller, BoostType::TNTs};

    // Turns up to `count` plain pieces, drawn by chance, into the power-up of a kind. Rockets lie for `forcedSubType` 0
    // and stand for 1; below 0, chance decides for each. False when no piece changed.
    bool SetBoost(BoostType kind, int count, int forcedSubType = -1, bool pregameBoost = false);
    // Turns all plain pieces of a colour into a power-up, or removes them for NONE; a dry run only tells which.
    std::vector<Item*> SetTypeByColor(int color, ItemsTypes nextType, bool bDryRun);
    void Bring(Item& piece, ItemsTypes powerup, bool pregameBoost = false);

private:
    bool HasPreBoosts() const;
    engine::Routine SetPreBoosts();
    engine::Routine Place(BoostType kind, bool paid);
    static void Spend(BoostType kind);

    LevelManager& level;
};

}  // namespace brisklane
