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

// Whether a caller goes on asking while there is no advert.
enum class RequestType { Single, Multiple };

using AdResponse = BaseServiceResponse;
// Asks for an advert to be ready.
struct AdRequest : BaseServiceRequest<AdResponse> {
    std::string Placement;
    RequestType Type = RequestType::Single;
};

// Where adverts come from. AdManager finds the one that applies to this device and asks nobody else, but for one that
// it is given to fill in. A provider joins in its own source file:
//
//     const bool joined = AdManagerProviders::Add<MediationProvider>("Quvo.Ads.Mediation");
//
// It raises the events of its adverts itself. Their opening and closing is told by AdManager, but for what a banner
// opens.
class BaseAdManagerProvider : public WeakRefTarget {
public:
    BaseAdManagerProvider(const Log& logger, AdEvents* events) : logger(logger), events(*events) {}

    virtual bool IsValidInstance() const = 0;
    // Done once adverts can be asked for. Throws when they never will be.
    virtual Task<> Initialize(const AdConfiguration& configuration, const AdUserData& user,
                              bool disableAutoAdLoading) = 0;
    // Another player, or another consent, than it was initialized with.
    virtual void ChangePlayer(const AdUserData& /*user*/) {}

    // An advert serves all placements. The provider tells by OnStockChanged that this has changed.
    virtual bool HasAdAvailable(AdUnitTypes /*unit*/) const { return false; }
    // Whether the player has seen enough of them there.
    virtual bool IsCapped(AdUnitTypes /*unit*/, const std::string& /*placement*/) const { return false; }
    virtual void RequestAd(AdUnitTypes unit, AdRequest request) = 0;
    // To be played at once.
    virtual std::unique_ptr<AbstractAd> CreateAd(AdUnitTypes unit, const std::string& placement) = 0;

    // --- the one banner, which waits hidden once it has come. Not every provider has any.
    virtual Task<std::optional<AdError>> LoadBanner(const std::string& placement, const BannerSize& size,
                                                    BannerPosition position);
    virtual void ShowBanner() {}
    virtual void HideBanner() {}
    virtual void DestroyBanner() {}

    virtual void ValidateIntegration() {}
    // Opens a screen on which developers try its adverts.
    virtual void LaunchTestSuite() {}
    virtual void OnApplicationPause(bool /*paused*/) {}

protected:
    const Log logger;
    AdEvents& events;
};

using AdManagerProviders = DerivedTypes<BaseAdManagerProvider, Log, AdEvents*>;

}  // namespace brisklane
