#pragma once

#include <optional>
#include <string>

namespace brisklane {

// What happened with an advert for another game of the maker.
struct XPromoData {
    std::string CampaignID;
    std::string ImpressionUUID;
};

struct XPromoImpressionData : XPromoData {
    std::string CreativeID;
    std::string Placement;
    std::optional<std::string> Trigger;
    std::string TargetAppID;
};

struct XPromoClickData : XPromoData {
    std::string Action;  // "goToStore" or "closeAd"
    std::string CreativeID;
    std::string Placement;
    std::optional<std::string> Trigger;
    std::string TargetAppID;
    int VideoLength = 0;
    int WatchedTime = 0;
};

// A campaign was chosen for a placement.
struct XPromoCampaignData : XPromoData {
    std::string CreativeID;
    std::string Placement;
    std::string AssetLoaded;
    std::string TargetAppID;
    bool ControlGroup = false;
};

// The player came from the advert in another game.
struct XPromoCompleteData : XPromoData {
    std::string SourceAppId;
    std::string SourceDeviceId;
    std::string SourceDeviceType = "gaid";
};

}  // namespace brisklane
