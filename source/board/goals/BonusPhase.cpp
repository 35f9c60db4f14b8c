#include "board/goals/BonusPhase.h"

#include "board/LevelManager.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"

namespace brisklane {

// Leftover moves are worth nothing yet: a won level ends at once.
void BonusPhase::InitTargetsAndBonus() { level.goals->InitTargets(); }
void BonusPhase::Start() { level.score->OnPreWinEnd(); }
void BonusPhase::SkipPreWin() {}
Routine BonusPhase::CollectBonus(Ref<Square>) { co_return; }

}  // namespace brisklane
