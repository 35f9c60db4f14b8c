#include "board/goals/Score.h"

#include "board/LevelManager.h"
#include "board/goals/Goals.h"

namespace brisklane {

// Points are counted and not shown yet.
void Score::PopupScore(int value, Vec2, int) {
    points += value;
    singleMoveScore += value;
}
void Score::PopupQuestCount(int, Vec2, const std::string&) {}
void Score::QueueGratzWord(eGratzWord) {}
bool Score::IsGratzWordActive() const { return false; }
void Score::CheckWinLose() {
    if (level.goals->AllTargetsAchieved())
        level.SetGameStatus(GameState::PreWinAnimations);
    else if (level.Limit <= 0)
        level.SetGameStatus(GameState::PreFailed);
}
void Score::OnPreWinEnd() { level.SetGameStatus(GameState::Win); }
int Score::GetCurrLevelScore() const { return 0; }
void Score::OnItemDestroyed(int, ItemsTypes, Square*) {}
void Score::OnPowerupComboDetonated() { ++nPowerupCombosDetonated; }
void Score::Reset() { points = stars = singleMoveScore = 0; }

}  // namespace brisklane
