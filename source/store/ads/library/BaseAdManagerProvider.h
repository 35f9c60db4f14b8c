#pragma once

#include <memory>
#include <optional>

#include "foundation/build/DerivedTypes.h"
#include "store/ads/library/AbstractAd.h"
#include "store/ads/library/AdEvents.h"
#include "store/ads/library/BaseService.h"

namespace brisklane {

struct AdConfiguration;
struct AdUserData;

// Whether to repeat the request while no ad is available.
enum class RequestType { Single, Multiple };

using AdResponse = BaseServiceResponse;
struct AdRequest : BaseServiceRequest<AdResponse> {
    std::string Placement;
    RequestType Type = RequestType::Single;
};

// A source of ads. `AdManager` uses the provider that supports this device, and optionally a second one for backfill.
// Register a provider in its own source file:
//
//     const bool joined = AdManagerProviders::Add<MediationProvider>("Quvo.Ads.Mediation");
//
// Providers raise the events of their ads. Only `OnAnyAdOpened` and `OnAnyAdClosed` are raised by `AdManager`, except
// for pages that a banner opens.
class BaseAdManagerProvider : public WeakRefTarget {
public:
    BaseAdManagerProvider(const Log& logger, AdEvents* events) : logger(logger), events(*events) {}

    virtual bool IsValidInstance() const = 0;
    // The task finishes when ads can be requested. Throws if that will never be possible.
    virtual Task<> Initialize(const AdConfiguration& configuration, const AdUserData& user,
                              bool disableAutoAdLoading) = 0;
    virtual void ChangePlayer(const AdUserData& /*user*/) {}

    // True if an ad is available, which can be shown at any placement. The provider must raise `OnAvailabilityChanged`
    // when this changes.
    virtual bool HasAdAvailable(AdUnitTypes /*unit*/) const { return false; }
    virtual bool IsCapped(AdUnitTypes /*unit*/, const std::string& /*placement*/) const { return false; }
    virtual void RequestAd(AdUnitTypes unit, AdRequest request) = 0;
    // The ad will be played immediately.
    virtual std::unique_ptr<AbstractAd> CreateAd(AdUnitTypes unit, const std::string& placement) = 0;

    // --- the only banner, which stays hidden until it is shown. Not every provider supports banners.
    virtual Task<std::optional<AdError>> LoadBanner(const std::string& placement, const BannerSize& size,
                                                    BannerPosition position);
    virtual void ShowBanner() {}
    virtual void HideBanner() {}
    virtual void DestroyBanner() {}

    virtual void ValidateIntegration() {}
    // Opens a screen where developers can test the provider's ads.
    virtual void LaunchTestSuite() {}
    virtual void OnApplicationPause(bool /*paused*/) {}

protected:
    const Log logger;
    AdEvents& events;
};

using AdManagerProviders = DerivedTypes<BaseAdManagerProvider, Log, AdEvents*>;

}  // namespace brisklane
