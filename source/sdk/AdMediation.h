#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Value.h"
#include "sdk/AdRecords.h"

namespace brisklane {

using namespace engine;

// The SDK that finds ads in many ad networks and shows them above the game. Its events are raised on the main thread,
// and never from inside a call to the SDK.
class AdMediation {
public:
    static AdMediation& Instance();
    virtual ~AdMediation() = default;

    // False if this game has no ad network. Then don't ask players about ads, and don't identify their devices.
    virtual bool Exists() const = 0;

    struct UnitEvents {
        Event<const AdInfo&> Available;  // an ad has been loaded and can be shown
        Event<> Unavailable;             // only for rewarded ads: the next one is loading
        Event<const AdError&> LoadFailed;
        Event<> Opened;                   // for banners: the page behind the banner covers the screen
        Event<const AdReward&> Rewarded;  // may come up to two seconds after Closed
        Event<> Closed;
        Event<const AdError&> ShowFailed;
        Event<> Clicked;  // only for banners; the page may open outside the game
        Event<> LeftApplication;
    };
    UnitEvents& Events(AdUnitTypes unit) { return events[static_cast<std::size_t>(unit)]; }

    Event<> InitializationCompleted;
    // The player group that the ad networks use for this player.
    Event<const std::string&> SegmentReceived;
    // Called when the player has seen an ad that earns money. Unlike the events, it's called on a thread of the SDK.
    // Set it before `Init`.
    std::function<void(const ImpressionData&)> ImpressionDataReady;

    // --- facts about the player, to be set before Init
    virtual void SetMetaData(const std::string& key, const std::string& value) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetConsent(bool given) = 0;  // call this again after each change
    virtual void SetSegment(const Value::Map& segment) = 0;
    // Calls a native class of an ad network, because some networks have settings of their own.
    virtual void CallNetwork(const std::string& nativeClass, const std::string& method, const Value& argument = {}) = 0;
    // Rewarded ads load automatically after `Init`, unless this was called. Other ads only load on request.
    virtual void SetManualLoadRewardedVideo() = 0;

    // Call this again when the player changes. This drops all ads that were loaded for the previous player.
    virtual void Init(const std::string& appKey, const std::vector<AdUnitTypes>& units) = 0;
    virtual void OnApplicationPause(bool paused) = 0;

    // Loads a rewarded ad or an interstitial.
    virtual void Load(AdUnitTypes unit) = 0;
    virtual bool IsAvailable(AdUnitTypes unit) const = 0;
    // True if the player has already seen the maximum number of ads for this placement.
    virtual bool IsPlacementCapped(AdUnitTypes unit, const std::string& placement) const = 0;
    // Always raises `Closed` or `ShowFailed` in the end.
    virtual void Show(AdUnitTypes unit, const std::string& placement) = 0;

    // --- the banner: shown as soon as it's loaded, unless it was hidden in the meantime
    virtual void LoadBanner(const BannerSize& size, BannerPosition position, const std::string& placement) = 0;
    virtual void DisplayBanner() = 0;
    virtual void HideBanner() = 0;
    virtual void DestroyBanner() = 0;

    // --- for developers
    virtual void SetAdaptersDebug(bool on) = 0;
    virtual void ShouldTrackNetworkState(bool on) = 0;
    virtual void ValidateIntegration() = 0;
    // Opens a screen for testing ads. The simulation has no such screen, so the game shows its own when
    // `TestSuiteLaunched` is raised.
    virtual void LaunchTestSuite() = 0;
    Event<> TestSuiteLaunched;

private:
    std::array<UnitEvents, std::size(allAdUnits)> events;
};

}  // namespace brisklane
