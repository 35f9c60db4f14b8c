#pragma once

#include "board/BoardTypes.h"

namespace brisklane {

class LevelManager;

// What a refill should do for the player.
struct RefillPlan {
    GenFrom genFrom = GenFrom::ItemGenConfig;
    bool makeEasy = false;
    // The colour of a goal that is still open; -1 for none.
    int colPendingCollection = -1;
};

// The player's skill, and how it bends the refills.
class DynamicDifficulty {
public:
    explicit DynamicDifficulty(LevelManager& level) : level(level) {}

    int GetSkillPoints() const;
    void AddSkillPoints(int delta);
    void UpdatePlayerSkill();
    int GetOfflineConsecutiveLossSPDelta() const;
    void SetOfflineConsecutiveLossSPDelta(int delta);
    void SaveLastPlayedTime();
    void ProcessLastUnplayedTime();

    float GetPercentLimitUsed() const;
    void UpdatePrelevelPowerupPLUODelta(ItemsTypes type);
    // Also decides whether the refill may seed power-ups and patterns.
    RefillPlan UpdateDynamiDifficultyParams(GenFrom genFrom, bool falling);
    // In percent, less with every piece that the refill has made.
    float GetMakeEasyProb(int nItemsGenerated) const;
    float GetMakeEasyTargetColorProb(int nItemsGenerated) const;

    float prelevelPowerupPLUODelta = 0;
    PlayerSkillLevel playerSkillLevelAtStart = PlayerSkillLevel::SL_3;
    int skillPointsAtStart = 0;

private:
    LevelManager& level;
};

}  // namespace brisklane
