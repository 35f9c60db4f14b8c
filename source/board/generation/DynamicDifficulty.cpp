/*
 * Reads and writes the player's skill points through PlayerState and gives refills neutral
 * answers: the plan keeps the requested genFrom, and both chances of an easier piece are zero.
 */
#include "board/generation/DynamicDifficulty.h"

#include "board/LevelManager.h"
#include "board/neighbours/PlayerState.h"

namespace brisklane {

// Refills are neutral yet.
int DynamicDifficulty::GetSkillPoints() const { return PlayerState::Get().SkillPoints(); }
void DynamicDifficulty::AddSkillPoints(int delta) { PlayerState::Get().SetSkillPoints(GetSkillPoints() + delta); }
// PieceColors uses this copy as an index into the item configuration, so a changed skill has no
// effect there until this runs.
void DynamicDifficulty::UpdatePlayerSkill() { level.playerSkillLevel = PlayerState::Get().SkillLevel(); }
int DynamicDifficulty::GetOfflineConsecutiveLossSPDelta() const { return 0; }
void DynamicDifficulty::SetOfflineConsecutiveLossSPDelta(int) {}
void DynamicDifficulty::SaveLastPlayedTime() {}
void DynamicDifficulty::ProcessLastUnplayedTime() {}
// With a limit of 30 and 12 left, this gives 18 * 100 / 30 = 60. A limit of zero gives 0 instead
// of a division by zero.
float DynamicDifficulty::GetPercentLimitUsed() const {
    return level.LC.limit > 0 ? (level.LC.limit - level.Limit) * 100.0f / level.LC.limit : 0;
}
void DynamicDifficulty::UpdatePrelevelPowerupPLUODelta(ItemsTypes) {}
RefillPlan DynamicDifficulty::UpdateDynamiDifficultyParams(GenFrom genFrom, bool) { return {.genFrom = genFrom}; }
float DynamicDifficulty::GetMakeEasyProb(int) const { return 0; }
float DynamicDifficulty::GetMakeEasyTargetColorProb(int) const { return 0; }

}  // namespace brisklane
