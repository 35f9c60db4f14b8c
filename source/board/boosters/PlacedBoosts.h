#pragma once

#include "board/pieces/Item.h"
#include "game/BoostType.h"

namespace brisklane {

struct ExtraMoveBooster;

// Boosters that are placed on the board as power-ups: those that the player chose before the level, and those that come
// with a continue.
class PlacedBoosts {
public:
    explicit PlacedBoosts(LevelManager& level) : level(level) {}

    engine::Routine corSetPreBoosts(float delay);
    void SetContinueBoosts(const std::vector<ExtraMoveBooster>& boosts);
    // Place power-ups as gifts: `total` random ones from `AdRewardBoosts`, or one of each of `kinds`.
    void SetAdRewardBoosts(int total);
    void SetAdRewardPowerups(const std::vector<BoostType>& kinds);
    std::vector<BoostType> AdRewardBoosts{BoostType::Explosive, BoostType::Stripes, BoostType::Rainbow,
                                          BoostType::Propeller, BoostType::TNTs};

    // Turns up to `count` random plain pieces into power-ups. For rockets, `forcedSubType` 0 means horizontal, 1
    // vertical, and a negative number random. Returns false if no piece changed.
    bool SetBoost(BoostType kind, int count, int forcedSubType = -1, bool pregameBoost = false);
    // Turns all plain pieces of a colour into power-ups, or destroys them if `nextType` is NONE. A dry run only returns
    // the pieces.
    std::vector<Item*> SetTypeByColor(int color, ItemsTypes nextType, bool bDryRun);
    void TurnInto(Item& piece, ItemsTypes powerup, bool pregameBoost = false);

private:
    bool HasPreBoosts() const;
    engine::Routine SetPreBoosts();
    engine::Routine Place(BoostType kind, bool paid);
    static void Spend(BoostType kind);

    LevelManager& level;
};

}  // namespace brisklane
