#include "startup/LoadMenuBootstrapper.h"

#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"
#include "game/profile/LocalDataManager.h"
#include "game/reminders/NotificationManager.h"
#include "game/sessions/PlayerSession.h"
#include "progression/power_rush/PowerRushEventManager.h"
#include "social/accounts/AuthenticationManager.h"
#include "social/boards/LeaderboardManager.h"
#include "startup/SplashBase.h"
#include "startup/UserProperties.h"
#include "store/adverts/AdsManager.h"
#include "store/purchases/IAPManager.h"
#include "store/shop/ShopFront.h"

namespace brisklane {
namespace {

// Fails once the game starts anew: its next start-up loads the home screen.
Task<> NextFrame(std::stop_token stop) {
    co_await Yield();
    if (stop.stop_requested()) throw TaskCanceledException();
}

}  // namespace

Task<> LoadMenuBootstrapper::Run(std::stop_token stop) {
    PlayerSession::Init([] { LogInfo("PlayerSession.Init"); });
    SetUserProperties();
    AuthenticationManager::Instance().Start(LocalDataManager::Instance().UserData.GDPRConsent());
    IAPManager::CreateObject();
    ShopFront::CreateObject();
    LeaderboardManager::Instance();  // answers from now on
    NotificationManager::Init();
    AdsManager::Instance()->OnConfigsLoaded();
    PowerRushEventManager::Init();

    SplashBase& splash = *SplashBase::Instance();
    splash.SetProgress(1);
    splash.loadingPanel->SetActive(true);
    while (!SplashBase::Instance()->IsBarFull()) co_await NextFrame(stop);

    Scenes::LoadInBackground("mural");
    const auto home = Scenes::LoadInBackground("mainui");
    while (!home->done) co_await NextFrame(stop);
    SplashBase::Instance()->loadingPanel->SetActive(false);
    Scenes::Unload("splash");
}

}  // namespace brisklane
