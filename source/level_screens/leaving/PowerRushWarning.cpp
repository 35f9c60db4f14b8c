#include "level_screens/leaving/PowerRushWarning.h"

#include "board/LevelManager.h"
#include "board/level_flow/LevelReports.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(PowerRushWarning);

void PowerRushWarning::Open() { PopupManager::Open(eGamePopups::POWERRUSH_WARNING); }

void PowerRushWarning::OnPopupOpenComplete() {
    LevelManager& level = *LevelManager::Instance();
    if (level.gameStatus() == GameState::Playing) level.SetGameStatus(GameState::Pause);
}

void PowerRushWarning::ClosePopup(bool playSound) {
    LevelManager& level = *LevelManager::Instance();
    if (level.gameStatus() == GameState::Pause) level.SetGameStatus(GameState::Playing);
    BasePopup::ClosePopup(playSound);
}

void PowerRushWarning::Quit() {
    BasePopup::ClosePopup(true);
    LevelManager::Instance()->reports->LevelSkipEvent();
}

}  // namespace brisklane
