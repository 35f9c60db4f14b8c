#pragma once

#include "board/BoardTypes.h"

namespace brisklane {

// How a refill should help or hinder the player.
struct RefillPlan {
    // `MakeEasy` or `Specified` to help, `MakeHard` to hinder, or `ItemGenConfig`.
    GenFrom genFrom = GenFrom::ItemGenConfig;
    // The colour of an unfinished goal, or -1.
    int colPendingCollection = -1;
};

// The player's skill, and how it changes the pieces in refills.
class DynamicDifficulty {
public:
    explicit DynamicDifficulty(LevelManager& level) : level(level) {}

    // --- the player's skill
    int GetSkillPoints() const;
    // Changes the points, but keeps them within the range of the configured skill levels.
    void AddSkillPoints(int delta);
    // Sets the points to the maximum of a skill level, counted from 1. Does nothing if there is no such level.
    void SetSkillLevel(int sl);
    void UpdatePlayerSkill();
    // Lowers the skill after the player has lost or left the level. Does nothing if the level was won before, or if at
    // most half of its limit was used.
    void CountLostLevel();
    // Added to the skill points for every loss after a long absence, until the next win.
    int GetOfflineConsecutiveLossSPDelta() const;
    void SetOfflineConsecutiveLossSPDelta(int delta);
    void SaveLastPlayedTime();
    // Lowers the skill after a long absence.
    void ProcessLastUnplayedTime();

    // --- the refills
    float GetPercentLimitUsed() const;
    // Call this for each power-up that the player takes into the level, so that refills don't take back its advantage.
    void UpdatePrelevelPowerupPLUODelta(ItemsTypes type);
    // Plans a refill. Also decides whether it may create power-ups and patterns on purpose.
    RefillPlan UpdateDynamiDifficultyParams();
    // Decides how the colour of one piece is chosen. The chance of help gets lower with each piece that the refill has
    // created.
    GenFrom ChooseGenFrom(GenFrom planned, int nItemsGenerated) const;

    void NoteStart();
    PlayerSkillLevel playerSkillLevelAtStart = PlayerSkillLevel::SL_3;
    int skillPointsAtStart = 0;

    void Reset() { powerupAdvantage = 0; }

private:
    // How far the goals are behind the used part of the limit, in percentage points.
    float GetLag() const;
    bool IsLastPhase() const;

    LevelManager& level;
    int powerupAdvantage = 0;
};

float MakeEasyProbProcessDrop(float prob, int nItemsGenerated,
                              eMakeEasyProbDropFunc makeEasyDropFunc = eMakeEasyProbDropFunc::Cos);

}  // namespace brisklane
