/*
 * Answers the level's requests for screens with those of the trial: continuing, shops, the result
 * and the rating. Wake links it to the level scene, and the other methods open a popup or pass a
 * state on to LevelManager.
 */
#include "trial/TrialScreens.h"

#include "board/LevelManager.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/sound/SoundBase.h"
#include "level_screens/boosters/BoostShopNew.h"
#include "level_screens/level_complete/LevelRewardPopup.h"
#include "trial/BoostShop.h"
#include "trial/GemsShop.h"
#include "trial/InitScript.h"

namespace brisklane {

DESCRIBE_COMPONENT(TrialScreens);

void TrialScreens::Wake() {
    // The pause menu belongs to another LevelInterface that is already loaded. The search can also
    // find this object, which has to be skipped.
    for (const auto* around : Scenes::FindAll<LevelInterface>())
        if (around != this) menuPause = around->menuPause;
    Register();
    if (LevelManager::Instance()) LevelManager::Instance()->PlayScreen = playScreen;
}

void TrialScreens::OfferContinue() { preFailed->SetActive(true); }
void TrialScreens::OfferRetry() { LevelManager::Instance()->SetGameStatus(GameState::GameOver); }

void TrialScreens::SellBooster(BoostType kind, bool /*byPlus*/) { toolShop->SetBoost(kind); }

void TrialScreens::SellGems() { GemsShop::Open(); }

void TrialScreens::ShowLevelReward() {
    LevelManager::OnMenuComplete();
    menuComplete->SetActive(true);
    SoundBase::PlayOneShot(SoundBase::Variant(&SoundBase::complete, 1));
}

void TrialScreens::ShowRate(int levelsPlayed) {
    const int every = InitScript::Instance()->ShowRateEvery;
    // A setting below 1 turns the question off and also keeps the remainder from dividing by zero.
    // With 5, it is asked after levels 5, 10 and 15.
    if (every < 1 || levelsPlayed % every != 0) return;
    OneActionButtonPopup::Open({"strRateTitle", "strRateMsg", "strRate"}, [] {
        Preferences::SetInt("Rated", 1);
        Preferences::Save();
    });
}

}  // namespace brisklane
