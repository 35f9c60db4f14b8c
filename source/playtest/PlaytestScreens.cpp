/*
 * Answers a level's requests for the screens around it with those of a playtest. Wake takes over
 * the pause menu of the other LevelInterface, registers this object and hands the play screen to
 * the LevelManager. Later requests switch on a screen, open a shop or set the state of the level.
 */
#include "playtest/PlaytestScreens.h"

#include "board/LevelManager.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/sound/SoundBase.h"
#include "level_screens/boosters/BoostShopNew.h"
#include "level_screens/level_complete/LevelRewardPopup.h"
#include "playtest/BoostShop.h"
#include "playtest/GemsShop.h"
#include "playtest/InitScript.h"

namespace brisklane {

DESCRIBE_COMPONENT(PlaytestScreens);

void PlaytestScreens::Wake() {
    // The search can also find this object, which must not copy from itself.
    for (const auto* around : Scenes::FindAll<LevelInterface>())
        if (around != this) menuPause = around->menuPause;
    Register();
    if (LevelManager::Instance()) LevelManager::Instance()->PlayScreen = playScreen;
}

void PlaytestScreens::OfferContinue() { preFailed->SetActive(true); }
// Nothing is offered here: the level goes straight to GameOver.
void PlaytestScreens::OfferRetry() { LevelManager::Instance()->SetGameStatus(GameState::GameOver); }

void PlaytestScreens::SellBooster(BoostType kind, bool /*byPlus*/) { toolShop->SetBoost(kind); }

void PlaytestScreens::SellGems() { GemsShop::Open(); }

void PlaytestScreens::ShowLevelReward() {
    LevelManager::OnMenuComplete();
    menuComplete->SetActive(true);
    SoundBase::PlayOneShot(SoundBase::Variant(&SoundBase::complete, 1));
}

void PlaytestScreens::ShowRate(int levelsPlayed) {
    const int every = InitScript::Instance()->ShowRateEvery;
    // With ShowRateEvery at 5, the question comes after 5, 10 and 15 levels. A value below 1 turns
    // it off and must be tested first, because a remainder by 0 is undefined.
    if (every < 1 || levelsPlayed % every != 0) return;
    OneActionButtonPopup::Open({"strRateTitle", "strRateMsg", "strRate"}, [] {
        Preferences::SetInt("Rated", 1);
        Preferences::Save();
    });
}

}  // namespace brisklane
