#include "level_screens/LevelInterface.h"

#include "board/LevelManager.h"
#include "board/goals/Score.h"
#include "engine/scene/Describe.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "level_screens/NextLevel.h"
#include "level_screens/before_level/LevelRetryPopup.h"
#include "level_screens/level_complete/LevelRewardPopup.h"
#include "level_screens/out_of_moves/PreFailedNew.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelInterface);

namespace {

// Of a level that is played on its own, without a player and a home.
void OfferAnotherRound(const char* title) {
    OneActionButtonPopup::OpenLocked({title, "strPoints", "strPlayAgain", LevelManager::Instance()->score->points}, [] {
        PopupManager::Instance()->PopFromStack();
        LevelManager::Instance()->RestartLevel();
    });
}

}  // namespace

void LevelInterface::Wake() {
    Register();
    LevelManager::OnLevelBroken.Add(this, [](int) { GotoMetaMainScreen(); });
    if (LevelManager::Instance()) LevelManager::Instance()->btnPause = pauseButton;
}

bool LevelInterface::IsPopupOpenedOrOpening() {
    return PopupManager::Instance() && PopupManager::Instance()->IsPopupOpenedOrOpening();
}

void LevelInterface::ShowPauseMenu() { menuPause->SetActive(true); }

void LevelInterface::OfferContinue() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    PreFailedNew::Open();
}

void LevelInterface::OfferRetry() { LevelRetryPopup::Open(); }

void LevelInterface::ShowLevelReward() {
    levelReward->Object().SetActive(true);
    levelReward->InitRewards();
}

void LevelInterface::ShowMenuComplete() { OfferAnotherRound("strLevelWon"); }
void LevelInterface::ShowMenuFailed() {
    OfferAnotherRound(LevelManager::Instance()->LC.limitType == LIMIT::TIME ? "strOutOfTime" : "strOutOfMoves");
}

void LevelInterface::OnPauseButton() {
    if (LevelManager::Instance()->gameStatus() == GameState::Playing && !IsPopupOpenedOrOpening()) ShowPauseMenu();
}

}  // namespace brisklane
