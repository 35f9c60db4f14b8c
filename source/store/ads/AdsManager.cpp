/*
 * Decides whether ads may be requested or shown, and joins the ad library to the rest of the game.
 * `Initialize` subscribes to library, level and profile events. `StartAds` then starts the library
 * with a description of the player, and the library's own event triggers the first rewarded
 * preload. Requests made before the library is initialised are dropped, not queued.
 * `OnConfigsLoaded` sets up the cooldown that `ShowInterstitial` checks, and `AppPaused` restarts
 * its session delay after a long absence.
 */
#include "store/ads/AdsManager.h"

#include <boost/algorithm/string/erase.hpp>
#include <boost/describe/enum_to_string.hpp>

#include "analytics/CustomAnalyticsEvent.h"
#include "board/LevelManager.h"
#include "engine/device/Device.h"
#include "engine/scene/Describe.h"
#include "foundation/logging/LogChannels.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/interfaces/Audience.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CurrentPlayer.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/MusicBase.h"
#include "sdk/AdMediation.h"
#include "store/ads/library/AdManager.h"
#include "store/ads/providers/BackfillAdManagerProvider.h"
#include "store/ads/test_suite/AdStartOptions.h"

namespace brisklane {

DESCRIBE_COMPONENT(AdsManager);

namespace {

// The record may be empty, so callers test it before they read from it.
const ConfigRecord<MiscellaneousData>& Configuration() {
    return LoadedGameConfigurations::Instance().miscellaneousConfigs;
}

// The argument picks the setting that says whether this kind of ad minds low memory. Without a
// configuration, low memory is ignored and only the backend's switch counts.
bool AreAdsOff(bool MiscellaneousData::*considersLowMemory) {
    BackendFacade& backend = BackendFacade::Get();
    const bool minds = Configuration() && (*Configuration()).*considersLowMemory;
    return !backend.AreAdsEnabled() || (minds && backend.HasLowMemory());
}

AdUserData DescribePlayer(int age) {
    const UserData& player = Player();
    // A value that isn't in the enum gives an empty name. The common prefix and suffix are cut off
    // below, so a bracket of `low_spender` would be sent as `low`.
    const std::string segment = boost::describe::enum_to_string(eUserSegment(player.UserSegment), "");
    const std::string bracket(player.GetSpenderBracket());
    return {.UserId = CurrentPlayer::Id(),
            .Level = player.CurrentMatchThreeLevel,
            .Age = age,
            .NumberOfIAPs = player.TotalIAPCount,
            .ExplicitConsent = player.GDPRConsent(),
            .UserCreationDate = Clock::UtcNow(),
            .ClientCustomParameters = {{"userSegment", boost::erase_first_copy(segment, "SEGMENT_")},
                                       {"spenderBracket", boost::erase_last_copy(bracket, "_spender")}}};
}

}  // namespace

void AdsManager::Initialize() {
    RewardedAds::Register();
    Interstitials::Register();
    AdManager& library = AdManager::Instance();
    reports.ListenTo(library);
    // Loading can't begin when `StartAds` finishes, because the library isn't ready then. This
    // event is the earliest point at which `LoadRewardedAd` lets a request through.
    library.OnProviderInitialized.Add(this, [this] {
        LogInfo("AdsManager OnInitialized True");
        PreloadRewardedAd();
    });
    library.OnAvailabilityChanged.Add(this, [this] { AvailabilityChanged(); });
    library.OnAnyAdOpened.Add(this, &AdsManager::PauseOnAd);
    library.OnAnyAdClosed.Add(this, &AdsManager::ResumeAfterAd);
    AdMediation::Instance().TestSuiteLaunched.Add(
        this, [] { PopupManager::Open(PopupNamed("ADVERTS_POPUP"), {}, {.forceOpen = true}); });
    LevelManager::OnEnterGame.Add(this, &AdsManager::PreloadForLevel);
    CurrentPlayer::Instance().Left.Add(this, &AdsManager::ReportPlayer);
    CurrentPlayer::Instance().ConsentChanged.Add(this, &AdsManager::ReportPlayer);
}

// Does nothing before the ad library has started, because the start reports the player anyway.
void AdsManager::ReportPlayer() {
    if (AdManager::Instance().HasStarted()) StartAds();
}

// Waits for the age first, because the player's description needs it and the library's app key
// depends on it. A player given in the start options replaces the real one completely.
Task<> AdsManager::StartAds() {
    const int age = AWAIT(PlayerAge::Get().CalculatedAge());
    CatchAndLog("starting ads", [this, age] {
        const Log logger(LogChannels::Console("AdsManager", LogLevel::All));
        AdManager& library = AdManager::Instance();
        const AdStartOptions options = AdStartOptions::Read();
        const AdUserData player = options.Player().value_or(DescribePlayer(age));
        // The library may have started already, because the game can restart in the same process with another player.
        if (library.HasStarted()) {
            if (library.ChangePlayer(player)) PreloadRewardedAd();
            return;
        }
        // The library takes ownership of the backfill provider. Null means that there is none.
        auto backfill = options.hasBackfill ? std::make_unique<BackfillAdManagerProvider>(logger, &library) : nullptr;
        library.Start(logger, player, options.isLoadedManually, std::move(backfill));
    });
}

// Without a configuration, the cooldown keeps its built-in interval of 240 seconds and begins with
// no session delay.
void AdsManager::OnConfigsLoaded() {
    if (!Configuration()) return;
    cooldown.Configure(Configuration()->AdsConfig, Player().IsPlayerTopTierCountry());
    cooldown.BeginSession(Configuration()->AdsConfig);
}

// --- rewarded ads

// Any placement will do, because one ad serves all of them.
void AdsManager::PreloadRewardedAd() { LoadRewardedAd(AdPlacement::FreeGems); }

// Loads ads for the end of the level. The offer of extra moves loads its own.
void AdsManager::PreloadForLevel() {
    LoadInterstitial(AdPlacement::LevelEndInterstitial);
    LoadRewardedAd(AdPlacement::CoinDoubler);
}

bool AdsManager::IsRewardedVideoAvailable(const std::string& placement) {
    return !AreAdsOff(&MiscellaneousData::ConsiderLowMemoryForVideoAd) &&
           AdManager::Instance().HasReady(AdUnitTypes::rewarded_video, placement);
}

// Checks only that the library is ready. `rewardedAd` itself skips the request if the placement is
// capped or already has an ad.
void AdsManager::LoadRewardedAd(const std::string& placement) {
    if (AdManager::Instance().IsInitialized()) rewardedAd.Request(placement);
}

void AdsManager::ShowRewardedAd(Callback callback, const std::string& placement, const std::string& screenName,
                                bool placementReload) {
    // Answers at once, so that the caller isn't left waiting for an ad that can't come. Nothing is
    // logged as a click in this case.
    if (!AdManager::Instance().IsInitialized()) return callback(AdResult::Closed);
    rewardedAd.Show(placement, std::move(callback), screenName, placementReload);
    CustomAnalyticsEvent::LogEvent("rewarded_ad_clicked", {{"placement", placement}, {"available", 1}},
                                   eAnalyticsEventReportingType::Firebase);
}

// --- interstitials

// Players who have ever paid don't see interstitials.
bool AdsManager::MayShowInterstitials(int level) const {
    return !AreAdsOff(&MiscellaneousData::ConsiderLowMemoryForInterstitialAd) && Player().TotalIAPAmount <= 0 &&
           level >= (Configuration() ? Configuration()->AdsConfig.InterstitialStartLevel : 1);
}

// Applies the same rules as showing, except for the cooldown, so an ad can load while the cooldown
// is still running.
void AdsManager::LoadInterstitial(const std::string& placement) {
    if (AdManager::Instance().IsInitialized() && MayShowInterstitials(Player().CurrentMatchThreeLevel))
        interstitialAd.Request(placement);
}

void AdsManager::ShowInterstitial(const std::string& placement, int deductLevel) {
    // The deduction applies only to the start level check. With a start level of 10, a player at
    // level 10 and a deduction of 1 is tested as level 9 and sees no interstitial.
    if (!cooldown.IsOver() || !MayShowInterstitials(Player().CurrentMatchThreeLevel - deductLevel)) return;
    // The wait begins with the attempt, whether or not an ad is ready, so the next attempt has to
    // wait for the whole interval.
    cooldown.BeginAfterInterstitial();
    if (AdManager::Instance().IsInitialized()) interstitialAd.Show(placement);
}

// --- pausing the game

void AdsManager::PauseOnAd() {
    if (MusicBase::Instance()) MusicBase::Instance()->Mute();
    // The game stays paused while this holds a value. A second opening replaces the value instead
    // of adding another, so one reset is enough to resume.
    pause.emplace();
    Device::KeepScreenOn(true);
}

void AdsManager::ResumeAfterAd() {
    pause.reset();
    if (MusicBase::Instance()) MusicBase::Instance()->UnMute();
    Device::KeepScreenOn(false);
}

void AdsManager::AppQuit() {
    rewardedAd.Close();
    interstitialAd.Close();
}

void AdsManager::AppPaused(bool paused) {
    AdManager& library = AdManager::Instance();
    library.OnApplicationPause(paused);
    // In the background the screen needn't stay on. On return it is kept on only if an ad is still
    // playing over the game.
    Device::KeepScreenOn(!paused && library.IsAdPlaying());
    if (paused) {
        gamePausedAt = Clock::LocalNow();
        return;
    }
    PreloadRewardedAd();
    // Fractions are dropped before the comparison, so 1800.9 seconds away isn't long enough but
    // 1801 is. Since `gamePausedAt` starts long ago, a resume without an earlier pause counts as a
    // long absence.
    const auto away = std::chrono::floor<std::chrono::seconds>(Clock::LocalNow() - gamePausedAt);
    if (away > std::chrono::seconds(GAME_PAUSED_CONSIDERABLE_TIME) && Configuration())
        cooldown.BeginSession(Configuration()->AdsConfig);
}

}  // namespace brisklane
