#include "level_screens/LevelGoalsPopup.h"

#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/popups/PopupManager.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/GoalList.h"
#include "level_screens/LoadingScreen.h"
#include "level_screens/NextLevel.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelGoalsPopup);

void LevelGoalsPopup::Open(LevelDifficulty difficulty) {
    PopupManager::Open(difficulty == LevelDifficulty::HARD       ? eGamePopups::LEVEL_GOALS_HARD
                       : difficulty == LevelDifficulty::VERYHARD ? eGamePopups::LEVEL_GOALS_VERYHARD
                                                                 : eGamePopups::LEVEL_GOALS);
}

void LevelGoalsPopup::Start() {
    LevelId->LoadFormattedString(NextLevelNumber());
    MetaIngameDataBridge.FreeBooster = BoostType::None;
    MetaIngameDataBridge.CurrentModeType = eGameMode::MAIN_PROGRESSION;
    const std::optional<LevelConfig> level = ReadNextLevel();
    if (!level) return;
    const LevelDifficulty difficulty = level->levelDifficulty;
    MetaIngameDataBridge.DifficultyMultipler = difficulty == LevelDifficulty::HARD       ? 2
                                               : difficulty == LevelDifficulty::VERYHARD ? 3
                                                                                         : 1;
    goals->Show(level->targets, GoalList::Numbers::Count);
}

void LevelGoalsPopup::OnPlay() {
    StartRoutine(LoadGame());
    ClosePopup(false);
}

Routine LevelGoalsPopup::LoadGame() {
    co_await EndOfFrame();
    if (LoadingScreen::Instance()) LoadingScreen::Instance()->LoadingAction(false, true);
}

}  // namespace brisklane
