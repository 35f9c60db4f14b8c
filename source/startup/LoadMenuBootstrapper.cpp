/*
 * Starts the services that need the player and the configuration, and then swaps the start-up
 * scene for the home screen. The services come first, then the campaigns get a short head start,
 * and the splash overlay covers the screen while the home scenes load.
 */
#include "startup/LoadMenuBootstrapper.h"

#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"
#include "game/profile/CurrentPlayer.h"
#include "game/reminders/NotificationManager.h"
#include "game/sessions/PlayerSession.h"
#include "privacy_growth/campaigns/CrossPromoManager.h"
#include "progression/power_rush/PowerRushEventManager.h"
#include "social/accounts/AuthenticationManager.h"
#include "social/boards/LeaderboardManager.h"
#include "startup/SplashBase.h"
#include "startup/UserProperties.h"
#include "store/ads/AdsManager.h"
#include "store/purchases/IAPManager.h"
#include "store/shop/ShopFront.h"

namespace brisklane {

constexpr double campaignsTimeout = 0.5;  // seconds

Task<> LoadMenuBootstrapper::Run(std::stop_token stop) {
    PlayerSession::Init([] {
        LogInfo("PlayerSession.Init");
        SetPlaytimeProperties();
    });
    SignInProviders().Start(CurrentPlayer::MayBeTracked());
    SetUserProperties();
    IAPManager::CreateObject();
    ShopFront::CreateObject();
    LeaderboardManager::Instance();  // must exist from now on
    NotificationManager::Init();
    AdsManager::Instance()->OnConfigsLoaded();
    PowerRushEventManager::Init();
    // If the reply takes long, the request continues after the start-up.
    const Task<> campaigns = CrossPromoManager::Instance().FetchCampaigns();

    SplashBase& splash = *SplashBase::Instance();
    splash.SetProgress(1);
    splash.loadingPanel->SetActive(true);
    // Goes on after about half a second, or sooner if the campaigns arrive.
    AWAIT(WhenAny({campaigns, Delay(campaignsTimeout, stop)}));
    ThrowIfCancelled(stop);

    Scenes::LoadInBackground("mural");
    const auto home = Scenes::LoadInBackground("mainui");
    // Only mainui is waited for; mural may still be loading when the loop ends.
    while (!home->done) {
        AWAIT(Yield());
        // A restart during the wait has stopped the token. Without this check, the old run would
        // go on to unload the splash scene of the new one.
        ThrowIfCancelled(stop);
    }
    SplashBase::Instance()->loadingPanel->SetActive(false);
    Scenes::Unload("splash");
}

}  // namespace brisklane
