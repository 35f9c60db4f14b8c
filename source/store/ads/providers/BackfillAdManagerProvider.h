#pragma once

#include "store/ads/library/BaseAdManagerProvider.h"

namespace brisklane {

// Fills the place of an advert that no network has with a campaign for another game of the maker. It is only ever given
// to AdManager, never found.
class BackfillAdManagerProvider : public BaseAdManagerProvider {
public:
    using BaseAdManagerProvider::BaseAdManagerProvider;

    bool IsValidInstance() const override { return false; }
    Task<> Initialize(const AdConfiguration&, const AdUserData&, bool) override;
    bool HasAdAvailable(AdUnitTypes unit) const override;
    // Answered at once: there is a campaign or there is none.
    void RequestAd(AdUnitTypes unit, AdRequest request) override;
    // Throws an ArgumentException when the campaign has ended meanwhile.
    std::unique_ptr<AbstractAd> CreateAd(AdUnitTypes unit, const std::string& placement) override;
};

}  // namespace brisklane
