#pragma once

#include "privacy_growth/campaigns/CreativeCache.h"
#include "privacy_growth/campaigns/Impression.h"

namespace brisklane {

class CrossPromoManager;

struct AnalyticsLayer {
    static void ListenTo(CrossPromoManager& manager);
    static void ReportDownloads(CreativeCache& creatives);

    // `source` is the address or path of its image or video.
    static void PostXPCampaign(const Campaign& campaign, const std::string& source);
    static void PostXPImpression(const Impression& impression);
    static void PostXPClick(const Impression& impression);
    static void PostXPClosed(const Impression& impression);
    // Call this when a player has come from another game.
    static void PostXPComplete(const Impression& impression);
};

}  // namespace brisklane
