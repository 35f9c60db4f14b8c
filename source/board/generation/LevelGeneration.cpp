#include "board/generation/LevelGeneration.h"

#include "board/LevelManager.h"
#include "board/blasts/GameFieldAnim.h"
#include "board/moves/MoveCycle.h"

namespace brisklane {

// Start boards are taken as the text and chance make them; a board without moves stays so.
void LevelGeneration::GenerateLevelAndAnimateField() {
    level.GenerateLevel();
    level.fieldAnim->AnimateField(level.GameField->Position());
}
Routine LevelGeneration::LevelStartGenLevel() {
    level.moves->dragBlocked = true;
    co_await EndOfFrame();
    co_await CheckFallingAtStart();
}
Routine LevelGeneration::CheckFallingAtStart() {
    co_await Seconds(0.8);
    level.moves->FindMatches();
}
void LevelGeneration::NoMatches() {}

}  // namespace brisklane
