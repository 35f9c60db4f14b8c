#include "level_screens/LevelInterface.h"

#include "board/LevelManager.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Touch.h"
#include "game/popups/PopupManager.h"
#include "level_screens/LevelRewardPopup.h"
#include "level_screens/NextLevel.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelInterface);

void LevelInterface::Wake() {
    Register();
    LevelManager::OnLevelBroken.Add(this, [](int) { GotoMetaMainScreen(); });
    if (LevelManager::Instance()) LevelManager::Instance()->btnPause = pauseButton;
}

void LevelInterface::OpenPopup(eGamePopups popup) { PopupManager::Open(popup); }

bool LevelInterface::IsPopupOpenedOrOpening() {
    return PopupManager::Instance() && PopupManager::Instance()->IsPopupOpenedOrOpening();
}

bool LevelInterface::HasPointer() { return Touch::IsOnInterface(); }

void LevelInterface::ShowLevelReward() {
    levelReward->Object().SetActive(true);
    levelReward->InitRewards();
}

void LevelInterface::OnPauseButton() {
    if (LevelManager::Instance()->gameStatus() == GameState::Playing && !IsPopupOpenedOrOpening())
        menuPause->SetActive(true);
}

}  // namespace brisklane
