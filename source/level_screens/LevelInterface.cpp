/*
 * Connects the board with the screens around it. Wake registers the component and subscribes to
 * the events of the level, which preload ads or lead home if the level is broken. The other
 * methods open either an object that already waits in the scene, such as the pause menu, or a
 * popup from outside it, such as the offer to continue.
 */
#include "level_screens/LevelInterface.h"

#include "board/LevelManager.h"
#include "board/level_flow/Continues.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/LiveEvents.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "level_screens/NextLevel.h"
#include "level_screens/before_level/LevelRetryPopup.h"
#include "level_screens/boosters/BoostShopNew.h"
#include "level_screens/boosters/BuyBoosterPopup.h"
#include "level_screens/level_complete/LevelRewardPopup.h"
#include "level_screens/out_of_moves/ContinueOffer.h"
#include "level_screens/out_of_moves/PreFailedNew.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelInterface);

void LevelInterface::Wake() {
    Register();
    LevelManager::OnLevelBroken.Add(this, [](int) {
        PowerRush::Get().ChangeTier(MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel);  // give the tier back
        GotoMetaMainScreen();
    });
    // Only now is it known whether this try offers moves for ads.
    LevelManager::OnLevelLoaded.Add(this, [] {
        const int taken = LevelManager::Instance()->continues->nRetryAttempt;
        // With no retry taken, this preloads tiers 0 and 1. Each continue then preloads the tier
        // after the current one, so the next offer is prepared early.
        for (const int tier : {taken, taken + 1}) PreloadAds(tier);
    });
    LevelManager::OnContinue.Add(this, [] { PreloadAds(LevelManager::Instance()->continues->nRetryAttempt + 1); });
    if (LevelManager::Instance()) LevelManager::Instance()->btnPause = pauseButton;
}

bool LevelInterface::IsPopupOpenedOrOpening() {
    // Without a PopupManager, this counts as no popup being open.
    return PopupManager::Instance() && PopupManager::Instance()->IsPopupOpenedOrOpening();
}

void LevelInterface::ShowPauseMenu() { menuPause->SetActive(true); }

void LevelInterface::ShowHelp(const std::string& prefabName) {
    PopupManager::Open(eGamePopups::HELP_POPUP, {prefabName}, {.forceOpen = true});
}

void LevelInterface::OfferContinue() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    PreFailedNew::Open();
}

void LevelInterface::OfferRetry() { LevelRetryPopup::Open(); }

void LevelInterface::SellBooster(BoostType kind, bool byPlus) {
    if (byPlus)
        boostShop->InitData(kind);
    else
        BuyBoosterPopup::Open(kind);
}

void LevelInterface::ShowLevelReward() {
    levelReward->Object().SetActive(true);
    // This credits coins, supplies and stars to the player on each call, so it must run only once
    // for a won level.
    levelReward->InitRewards();
}

void LevelInterface::OnPauseButton() {
    // PauseLevel gives no new pause unless the level is being played, so the menu would open over
    // a level that keeps running.
    if (LevelManager::Instance()->gameStatus() == GameState::Playing && !IsPopupOpenedOrOpening()) ShowPauseMenu();
}

}  // namespace brisklane
