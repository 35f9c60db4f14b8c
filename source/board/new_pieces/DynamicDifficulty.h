#pragma once

#include "board/BoardTypes.h"

namespace brisklane {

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

    // --- the player's skill
    int GetSkillPoints() const;
    // The points stay within what the configuration's bands cover.
    void AddSkillPoints(int delta);
    // Sets the points to the top of a skill level, counted from 1; does nothing for a level that there is not.
    void SetSkillLevel(int sl);
    void UpdatePlayerSkill();
    // The player has lost or left the level: that costs skill if it was never won and was really tried.
    void CountLostLevel();
    // Added to every loss after a long absence, until the next win.
    int GetOfflineConsecutiveLossSPDelta() const;
    void SetOfflineConsecutiveLossSPDelta(int delta);
    void SaveLastPlayedTime();
    // A long absence costs skill.
    void ProcessLastUnplayedTime();

    // --- the refills
    float GetPercentLimitUsed() const;
    // For a power-up that the player brought along: it shifts what counts as being behind.
    void UpdatePrelevelPowerupPLUODelta(ItemsTypes type);
    // Also decides whether the refill may seed power-ups and patterns.
    RefillPlan UpdateDynamiDifficultyParams(GenFrom genFrom, bool falling);
    // In percent, less with every piece that the refill has made.
    float GetMakeEasyProb(int nItemsGenerated) const;
    float GetMakeEasyTargetColorProb(int nItemsGenerated) const;

    // Remembers the skill with which the player begins the level.
    void NoteStart();
    PlayerSkillLevel playerSkillLevelAtStart = PlayerSkillLevel::SL_3;
    int skillPointsAtStart = 0;

    void Reset() { powerupLead = 0; }

private:
    // The share of the limit that is used, less the share of the goals that is done, both in percent.
    float GetLag() const;
    bool IsLastPhase() const;

    LevelManager& level;
    int powerupLead = 0;
};

// A chance that falls with every piece of a refill.
float MakeEasyProbProcessDrop(float prob, int nItemsGenerated,
                              eMakeEasyProbDropFunc makeEasyDropFunc = eMakeEasyProbDropFunc::Cos);

}  // namespace brisklane
