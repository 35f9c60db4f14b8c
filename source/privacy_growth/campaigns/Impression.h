#pragma once

#include <string>
#include <vector>

#include "privacy_growth/campaigns/CampaignRecords.h"

namespace brisklane {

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

struct CrossPromoData {
    // Promised, not given: whoever opens the popup gives it.
    struct Reward {
        std::string Id;  // "Coin" or a booster's name
        int Count = 0;
    };

    Impression ImpressionData;
    CreativeLocalization Texts;
    std::vector<Reward> Rewards;
    std::string StoreURL;
    std::string ViewAttributionURL;  // is asked for once it is shown, by which others count the views
};

// `placement` takes the place of the campaign's own one, unless it is empty. The campaign has a creative.
CrossPromoData GetCrossPromoData(const Campaign& campaign, const std::string& placement = {});

}  // namespace brisklane
