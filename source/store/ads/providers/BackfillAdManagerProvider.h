#pragma once

#include "store/ads/library/BaseAdManagerProvider.h"

namespace brisklane {

// Shows campaigns for other games of the publisher when no network has an ad. Pass it to `AdManager::Start`; it is
// never chosen automatically.
class BackfillAdManagerProvider : public BaseAdManagerProvider {
public:
    using BaseAdManagerProvider::BaseAdManagerProvider;

    bool IsValidInstance() const override { return false; }
    Task<> Initialize(const AdConfiguration&, const AdUserData&, bool) override;
    bool HasAdAvailable(AdUnitTypes unit) const override;
    // Calls back immediately, because no campaign needs to be loaded.
    void RequestAd(AdUnitTypes unit, AdRequest request) override;
    // Throws `ArgumentException` if the campaign has ended since the request.
    std::unique_ptr<AbstractAd> CreateAd(AdUnitTypes unit, const std::string& placement) override;
};

}  // namespace brisklane
