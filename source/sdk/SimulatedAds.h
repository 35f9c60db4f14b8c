#pragma once

#include <array>
#include <optional>

#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "sdk/AdMediation.h"
#include "sdk/BannerView.h"
#include "sdk/EditorAdConfiguration.h"
#include "sdk/Simulation.h"

namespace brisklane {

// The simulation "ads". By default, content/phone/ads.json controls its ads. The command `reply ads WORD`
// changes that:
//
//     empty               there is no ad network
//     failed              ads load, but can't be shown
//     closed              ads close by themselves before the reward is earned
//     capped [PLACEMENT]  the player has seen the maximum number of ads, for one placement or for all
//     from NETWORK        the ads come from this network
//     leaves              banners open a page outside the game
class SimulatedAds : public AdMediation, public Simulation, public Singleton<SimulatedAds> {
public:
    using Singleton<SimulatedAds>::Instance;
    SimulatedAds();

    bool Exists() const override { return Reply() != "empty"; }
    void SetMetaData(const std::string& key, const std::string& value) override;
    void SetUserId(const std::string& id) override;
    void SetConsent(bool given) override;
    void SetSegment(const Value::Map& segment) override;
    void CallNetwork(const std::string& nativeClass, const std::string& method, const Value& argument) override;
    void SetManualLoadRewardedVideo() override;
    void Init(const std::string& appKey, const std::vector<AdUnitTypes>& units) override;
    void OnApplicationPause(bool paused) override;
    void Load(AdUnitTypes unit) override;
    bool IsAvailable(AdUnitTypes unit) const override;
    bool IsPlacementCapped(AdUnitTypes unit, const std::string& placement) const override;
    void Show(AdUnitTypes unit, const std::string& placement) override;
    void LoadBanner(const BannerSize& size, BannerPosition position, const std::string& placement) override;
    void DisplayBanner() override;
    void HideBanner() override;
    void DestroyBanner() override;
    void SetAdaptersDebug(bool on) override;
    void ShouldTrackNetworkState(bool on) override;
    void ValidateIntegration() override;
    void LaunchTestSuite() override { TestSuiteLaunched(); }

    // The key that was passed to `Init`. It's secret, so the recorded calls don't contain it.
    const std::string& AppKey() const { return appKey; }

private:
    struct AdSlot {
        std::optional<AdInfo> ad;
        bool isFetching = false;
    };
    struct Banner {
        BannerSize size;
        BannerPosition position;
        std::string placement;
        bool isHidden = false;
        WeakRef<BannerView> view;  // empty while it's loading
    };
    AdSlot& SlotOf(AdUnitTypes unit) { return slots[static_cast<std::size_t>(unit)]; }
    const AdSlot& SlotOf(AdUnitTypes unit) const { return slots[static_cast<std::size_t>(unit)]; }
    const EditorAdRequestConfiguration& Behaviour(AdUnitTypes unit) const;
    Task<> Begin(std::vector<AdUnitTypes> units);
    Task<> Fetch(AdUnitTypes unit);
    Task<> Present(AdUnitTypes unit, std::string placement);
    Task<> Close(AdUnitTypes unit);
    Task<> FetchBanner();
    void ShowBannerNow();
    void OpenBannerPage();
    AdInfo MakeAd(AdUnitTypes unit);
    void ReportImpression(const AdInfo& ad, const std::string& placement) const;

    EditorAdConfiguration configuration;
    std::string appKey;
    std::string segment;
    bool isManualLoading = false;
    std::array<AdSlot, 2> slots;
    std::optional<Banner> banner;
    int fetched = 0;
};

}  // namespace brisklane
