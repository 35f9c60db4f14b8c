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

// The service on the phone that finds an advert among many networks and shows it over the game. Its events come on the
// main thread, and never inside a call to it.
class AdMediation {
public:
    // The one of this device: a simulation.
    static AdMediation& Instance();
    virtual ~AdMediation() = default;

    struct UnitEvents {
        Event<const AdInfo&> Available;  // one has come and can be shown
        Event<> Unavailable;             // rewarded adverts alone: the next one is being fetched
        Event<const AdError&> LoadFailed;
        Event<> Opened;                   // a banner: what it leads to, over the whole screen
        Event<const AdReward&> Rewarded;  // also up to two seconds after the end
        Event<> Closed;
        Event<const AdError&> ShowFailed;
        Event<> Clicked;  // banners alone; what it leads to may lie outside of the game
        Event<> LeftApplication;
    };
    UnitEvents& Events(AdUnitTypes unit) { return events[static_cast<std::size_t>(unit)]; }

    Event<> InitializationCompleted;
    // The group of players that the networks count this one to.
    Event<const std::string&> SegmentReceived;
    // An advert was seen and pays. The one exception: it is called on a thread of the mediation's own. Set before Init.
    std::function<void(const ImpressionData&)> ImpressionDataReady;

    // --- who the player is; before Init
    virtual void SetMetaData(const std::string& key, const std::string& value) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetConsent(bool given) = 0;  // and again whenever it changes
    virtual void SetSegment(const Value::Map& segment) = 0;
    // Some networks have a switch of their own, a native class in the app's package.
    virtual void CallNetwork(const std::string& nativeClass, const std::string& method, const Value& argument = {}) = 0;
    // Rewarded adverts are fetched from Init on, one after the other, unless this was called; all others when asked
    // for.
    virtual void SetManualLoadRewardedVideo() = 0;

    // To be called again for another player: what was fetched for the last one is dropped.
    virtual void Init(const std::string& appKey, const std::vector<AdUnitTypes>& units) = 0;
    virtual void OnApplicationPause(bool paused) = 0;

    // Fetches a rewarded advert or an interstitial.
    virtual void Load(AdUnitTypes unit) = 0;
    virtual bool IsAvailable(AdUnitTypes unit) const = 0;
    // Whether the player has seen enough of them at this placement.
    virtual bool IsPlacementCapped(AdUnitTypes unit, const std::string& placement) const = 0;
    // Ends in Closed or ShowFailed.
    virtual void Show(AdUnitTypes unit, const std::string& placement) = 0;

    // --- the one banner, shown as soon as it has come unless it was hidden meanwhile
    virtual void LoadBanner(const BannerSize& size, BannerPosition position, const std::string& placement) = 0;
    virtual void DisplayBanner() = 0;
    virtual void HideBanner() = 0;
    virtual void DestroyBanner() = 0;

    // --- for developers
    virtual void SetAdaptersDebug(bool on) = 0;
    virtual void ShouldTrackNetworkState(bool on) = 0;
    virtual void ValidateIntegration() = 0;
    // Opens a screen on which adverts can be tried. A simulation has none of its own: the game shows one when it hears.
    virtual void LaunchTestSuite() = 0;
    Event<> TestSuiteLaunched;

private:
    std::array<UnitEvents, std::size(allAdUnits)> events;
};

}  // namespace brisklane
