#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/logging/Log.h"
#include "foundation/storage/IStorage.h"
#include "privacy_growth/campaigns/CampaignRecords.h"

namespace brisklane {

// Ensures that campaigns aren't shown too often. Impressions are saved on the device.
class CappingServiceWithStorage {
public:
    CappingServiceWithStorage(Log logger, std::shared_ptr<IStorage> storage, CapConfiguration configuration);

    // True if no campaign may be shown any more. Counts all impressions of active campaigns, however old.
    bool IsCapped() const;
    bool CanPresent(const Campaign& campaign) const;
    void OnImpression(const std::string& campaignId);
    void Prune(const std::vector<std::string>& activeCampaignIds);

private:
    bool IsCapped(const std::string& campaignId, const CappingData& cap) const;
    void Load();
    void Save();

    Log logger;
    std::shared_ptr<IStorage> storage;
    CapConfiguration configuration;
    std::vector<CapImpression> impressions;  // oldest first
};

}  // namespace brisklane
