#pragma once

#include <string>

#include "privacy_growth/campaigns/CampaignRecords.h"

namespace brisklane {

// One showing of a campaign.
struct Impression {
    std::string Id;
    std::string CampaignId;
    std::string CreativeId;
    std::string Placement;
    std::string SourceAppId;  // the game that shows it
    std::string TargetAppId;
    int VideoLength = 0;  // seconds
    int WatchedTime = 0;
    std::string VendorId;  // the device
};

// What the popup shows.
struct CrossPromoData {
    Impression ImpressionData;
    CreativeLocalization Texts;
    std::string StoreURL;
};

// `placement` takes the place of the campaign's own one, unless it is empty. The campaign has a creative.
CrossPromoData GetCrossPromoData(const Campaign& campaign, const std::string& placement = {});

}  // namespace brisklane
