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
    std::string SourceAppId;  // the game that shows the campaign
    std::string TargetAppId;
    int VideoLength = 0;  // seconds
    int WatchedTime = 0;
    std::string VendorId;  // identifies the device
};

struct CrossPromoData {
    // A reward that the campaign promises. The code that opens the popup must give it to the player.
    struct Reward {
        std::string Id;  // "Coin" or the name of a booster
        int Count = 0;
    };

    Impression ImpressionData;
    CreativeLocalization Texts;
    std::vector<Reward> Rewards;
    std::string StoreURL;
    std::string ViewAttributionURL;  // requested when the campaign is shown, so that others can count the views
};

// If `placement` isn't empty, it replaces that of the campaign. The campaign must have a creative.
CrossPromoData GetCrossPromoData(const Campaign& campaign, const std::string& placement = {});

}  // namespace brisklane
