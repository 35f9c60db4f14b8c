#pragma once

#include <optional>

#include "engine/core/Clock.h"
#include "engine/core/ScopedPause.h"
#include "engine/scene/SceneSingleton.h"
#include "game/interfaces/Ads.h"
#include "store/ads/AdReports.h"
#include "store/ads/InterstitialCooldown.h"
#include "store/ads/QuvoInterstitialAd.h"
#include "store/ads/QuvoRewardedAd.h"

namespace brisklane {

using namespace engine;

// The game's one door to adverts: decides which the player may see now, has AdManager play it, and lets the game stand
// still meanwhile. The rooms below come in through RewardedAds and Interstitials.
class AdsManager : public SceneSingleton<AdsManager>, public RewardedAds, public Interstitials {
public:
    static constexpr int GAME_PAUSED_CONSIDERABLE_TIME = 1800;  // seconds

    static void CreateObject() { Ensure("AdsManager"); }
    // Starts the advert library for this player, or tells it that another one plays now. Done before it is ready; fails
    // with the question for the age.
    Task<> StartAds();
    // Whenever the configuration was loaded anew.
    void OnConfigsLoaded();

    bool IsRewardedVideoAvailable(const std::string& placement) override;
    void LoadRewardedAd(const std::string& placement) override;
    void ShowRewardedAd(Callback callback, const std::string& placement, const std::string& screenName,
                        bool placementReload = true) override;
    void LoadInterstitial(const std::string& placement) override;
    void ShowInterstitial(const std::string& placement, int deductLevel) override;

    void Update() override;
    void AppPaused(bool paused) override;
    void AppQuit() override;

private:
    void Initialize() override;
    void ReportPlayer();
    void PreloadRewardedAd();
    void PreloadForLevel();
    void PauseOnAd();
    void ResumeAfterAd();
    bool MayShowInterstitials(int level) const;

    AdReports reports;
    QuvoRewardedAd rewardedAd;
    QuvoInterstitialAd interstitialAd;
    InterstitialCooldown cooldown;
    std::optional<ScopedPause> pause;  // under an ad
    LocalMoment gamePausedAt;          // long ago, before the first time
};
BOOST_DESCRIBE_STRUCT(AdsManager, (Component), ())

}  // namespace brisklane
