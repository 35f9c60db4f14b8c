#pragma once

#include <optional>
#include <string>

#include "analytics/events/ReportRecords.h"
#include "foundation/startup/BootstrapReports.h"
#include "sdk/AdRecords.h"

namespace brisklane {

// Posts the events that all games of the publisher have. They go to both channels: the pipeline and the app platform.
// Main thread only.
class AnalyticsWrapper {
public:
    // Call this when the player changes. Both channels then receive all facts again.
    static void ForgetPlayer();

    static void PostAdRequestedEvent(const std::string& adUnit);
    static void PostAdLoadedEvent(const AdInfo& ad);
    static void PostAdImpressionEvent(const ImpressionData& ad);
    static void PostAdErrorEvent(const std::string& adUnit, const std::string& errorType, int errorCode);
    static void PostAdWillPlayEvent(const std::string& adUnit, const std::string& auctionId,
                                    const std::string& placement, const std::string& adNetwork);

    static void PostDataRequest(const std::string& type);
    static void PostDataResponse(const std::string& type, const std::string& response, int timeMS);
    static void PostConsentSrvRequest();
    static void PostConsentSrvResponse(const std::string& response, int timeMS);

    static void PostBootstrapStart(const std::string& id, int totalTimeMS);
    static void PostBootstrapStep(const BootstrapStepAnalyticsData& step);
    static void PostBootstrapEnd(const std::string& id, int totalTimeMS, const std::string& error);

    static void PostGameData(const std::string& fileName, const std::string& sha1);
    static void PostAssetLoaded(const AssetLoadedData& asset);

    static void PostXPromoClick(const XPromoClickData& data);
    static void PostXPromoImpression(const XPromoImpressionData& data);
    static void PostXPromoCampaign(const XPromoCampaignData& data);
    static void PostXPromoComplete(const XPromoCompleteData& data);

    // --- facts about the player
    static void UpdateIDFA(const std::string& value);
    static void UpdateNetworkPing(int milliseconds);
    static void UpdateUserBackendID(const std::string& id);

    // --- the session: posted after each change, but not before the start-up has finished
    static void UpdateConsentData(std::optional<int> age, std::optional<bool> gdpr);
    static void UpdateSessionLanguageRegion(const std::string& language, const std::string& region);
    static void UpdateSessionAge(int value);
    static void UpdateSessionGDPR(bool given);
    static void UpdateSessionCmp(const std::string& value);
    static void UpdateSessionAtt(int status);
};

}  // namespace brisklane
