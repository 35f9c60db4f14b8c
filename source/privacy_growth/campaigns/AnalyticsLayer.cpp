/*
 * Converts the events of cross-promotion campaigns and creative downloads into analytics records
 * and posts them through `AnalyticsWrapper`. `ListenTo` and `ReportDownloads` only add listeners;
 * the work happens when the events fire. No state is kept here, so calling either of them twice
 * for the same object would post each record twice.
 */
#include "privacy_growth/campaigns/AnalyticsLayer.h"

#include <boost/algorithm/string/replace.hpp>
#include <boost/algorithm/string/trim.hpp>

#include "analytics/mirror/AnalyticsWrapper.h"
#include "privacy_growth/campaigns/CrossPromoManager.h"

namespace brisklane {
namespace {

// Fills the five fields that the campaign, impression and click records share. `Data` can be any
// record with these field names; its other fields are left to the caller.
template <class Data>
Data Describe(const Impression& impression) {
    Data data;
    data.CampaignID = impression.CampaignId;
    data.ImpressionUUID = impression.Id;
    data.CreativeID = impression.CreativeId;
    data.Placement = impression.Placement;
    data.TargetAppID = impression.TargetAppId;
    return data;
}

// Going to the store and closing the ad use the same record, and only `action` tells them apart.
void PostClick(const char* action, const Impression& impression) {
    auto data = Describe<XPromoClickData>(impression);
    data.Action = action;
    data.VideoLength = impression.VideoLength;
    data.WatchedTime = impression.WatchedTime;
    AnalyticsWrapper::PostXPromoClick(data);
}

// `extension` includes the dot, so "clip.mp4" gives ".mp4" and then "mp4". A name without an
// extension gives an empty text.
std::string TypeOf(const std::string& name) {
    return boost::trim_left_copy_if(std::filesystem::path(name).extension().string(), [](char c) { return c == '.'; });
}

}  // namespace

void AnalyticsLayer::ListenTo(CrossPromoManager& manager) {
    // The source is looked up when the event fires, so it reflects the cache at that moment.
    // `manager` is captured by reference and must still exist then.
    manager.OnXPCampaign.Add([&manager](const Campaign& campaign) {
        PostXPCampaign(campaign, manager.GetCachedCreativeContentSource(campaign));
    });
    manager.OnXPImpression.Add(PostXPImpression);
    manager.OnXPClick.Add(PostXPClick);
    manager.OnXPComplete.Add(PostXPComplete);
}

void AnalyticsLayer::PostXPCampaign(const Campaign& campaign, const std::string& source) {
    auto data = Describe<XPromoCampaignData>(GetCrossPromoData(campaign).ImpressionData);
    // Gives paths the same form whichever separator they use: "ads\a.png" becomes "ads/a.png".
    data.AssetLoaded = boost::replace_all_copy(source, "\\", "/");
    data.ControlGroup = campaign.IsInControlGroup;
    AnalyticsWrapper::PostXPromoCampaign(data);
}

void AnalyticsLayer::PostXPImpression(const Impression& impression) {
    AnalyticsWrapper::PostXPromoImpression(Describe<XPromoImpressionData>(impression));
}

void AnalyticsLayer::PostXPClick(const Impression& impression) { PostClick("goToStore", impression); }
void AnalyticsLayer::PostXPClosed(const Impression& impression) { PostClick("closeAd", impression); }

void AnalyticsLayer::PostXPComplete(const Impression& impression) {
    XPromoCompleteData data;
    data.CampaignID = impression.CampaignId;
    data.ImpressionUUID = impression.Id;
    data.SourceAppId = impression.SourceAppId;
    data.SourceDeviceId = impression.VendorId;
    AnalyticsWrapper::PostXPromoComplete(data);
}

void AnalyticsLayer::ReportDownloads(CreativeCache& creatives) {
    creatives.CreativeCached.Add([](const std::string& name, std::int64_t bytes, std::chrono::milliseconds elapsed) {
        // The size is divided before the cast to `int` and rounded down, so 2047 bytes count as 1
        // KB and a file below 1024 bytes as 0.
        AnalyticsWrapper::PostAssetLoaded({.Name = name,
                                           .Type = TypeOf(name),
                                           .Result = "success",
                                           .TimeMs = static_cast<int>(elapsed.count()),
                                           .SizeKb = static_cast<int>(bytes / 1024)});
    });
    creatives.CreativeCacheFailed.Add([](const std::string& name, const std::string& url, const std::string& error) {
        // A time and size of -1 mark a failure, since 0 can occur for a small or fast download.
        // The type still comes from the name, because a URL may have a query after the extension.
        AnalyticsWrapper::PostAssetLoaded(
            {.Name = url, .Type = TypeOf(name), .Result = error, .TimeMs = -1, .SizeKb = -1});
    });
}

}  // namespace brisklane
