#pragma once

#include <boost/describe/enum.hpp>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

// The kinds of adverts, by the names under which they are reported.
BOOST_DEFINE_ENUM_CLASS(AdUnitTypes, rewarded_video, interstitial)

// The service on the phone that finds an advert among many networks and shows it over the game. All its events come on
// the main thread, and never inside a call to it.
class AdvertMediation {
public:
    // The one of this device: a simulation.
    static AdvertMediation& Instance();
    virtual ~AdvertMediation() = default;

    // An advert that a network has sent.
    struct Advert {
        AdUnitTypes Unit = AdUnitTypes::rewarded_video;
        std::string AuctionId;
        std::string Network;
        std::string InstanceName;
        std::string InstanceId;
        std::string Country;
        std::string Ab;
        std::string SegmentName;
        double Revenue = 0;  // dollars
        std::string Precision;
        double LifetimeRevenue = 0;
        std::string EncryptedCpm;
    };
    struct Failure {
        int Code = 0;
        std::string Description;
    };
    struct UnitEvents {
        Event<const Advert&> Available;  // one has come and can be shown
        Event<> Unavailable;             // rewarded adverts alone: the next one is being fetched
        Event<const Failure&> LoadFailed;
        Event<> Opened;
        Event<> Rewarded;  // also up to two seconds after the end
        Event<> Closed;
        Event<const Failure&> ShowFailed;
    };

    Event<> InitializationCompleted;
    // An advert was seen and pays; the placement it was shown for.
    Event<const Advert&, const std::string&> ImpressionDataReady;
    UnitEvents RewardedVideo;
    UnitEvents Interstitial;
    UnitEvents& Events(AdUnitTypes unit) { return unit == AdUnitTypes::interstitial ? Interstitial : RewardedVideo; }

    // --- who the player is; before Init
    virtual void SetMetaData(const std::string& key, const std::string& value) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetConsent(bool given) = 0;  // and again whenever it changes
    virtual void SetSegment(const Value::Map& segment) = 0;
    // Some networks have a switch of their own, a native class in the app's package.
    virtual void CallNetwork(const std::string& nativeClass, const std::string& method, const Value& argument = {}) = 0;

    // Rewarded adverts are fetched from here on, one after the other; interstitials when asked for.
    virtual void Init(const std::string& appKey, const std::vector<AdUnitTypes>& units) = 0;
    virtual void OnApplicationPause(bool paused) = 0;

    virtual void LoadInterstitial() = 0;
    virtual bool IsAvailable(AdUnitTypes unit) const = 0;
    // Whether the player has seen enough of them at this placement.
    virtual bool IsPlacementCapped(AdUnitTypes unit, const std::string& placement) const = 0;
    // Ends in Closed or ShowFailed.
    virtual void Show(AdUnitTypes unit, const std::string& placement) = 0;

    // --- for developers
    virtual void SetAdaptersDebug(bool on) = 0;
    virtual void ShouldTrackNetworkState(bool on) = 0;
    virtual void ValidateIntegration() = 0;
};

}  // namespace brisklane
