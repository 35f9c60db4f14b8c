#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "backend/identity/DefaultAuthService.h"
#include "foundation/network/HttpRequester.h"
#include "privacy_growth/campaigns/CappingServiceWithStorage.h"
#include "privacy_growth/campaigns/CreativeCache.h"

namespace brisklane {

// Whether to download the image or video of the next campaign in advance.
enum class MediaCachingPolicy { Automatic, None };
// `LocalMedia` selects only campaigns whose image or video is on the device.
enum class CampaignSelectionPolicy { All, LocalMedia };

class HttpException : public Exception {
public:
    explicit HttpException(const HttpResponse& httpResponse)
        : Exception(httpResponse.ReasonPhrase), ErrorCode(httpResponse.Status) {}
    const int ErrorCode;
};

struct CampaignQuery {
    std::shared_ptr<IAuthIdentityTokenProvider> AuthProvider;
    std::string BaseUrl;
    std::string Language;
    std::map<std::string, std::string> Metrics;  // the player's properties
};

// Loads the campaigns that match the player, and selects the one to show. Shows each campaign once before repeating
// any.
class DefaultCampaignService : public std::enable_shared_from_this<DefaultCampaignService> {
public:
    static constexpr const char* folder = "crosspromo";  // in the data folder

    DefaultCampaignService(Log logger, std::shared_ptr<IHttpRequester> requester, bool isTesting = false);
    // Creates a service with these campaigns, without sending a request.
    static std::shared_ptr<DefaultCampaignService> WithCampaigns(Log logger, std::shared_ptr<IHttpRequester> requester,
                                                                 MediaCachingPolicy policy,
                                                                 GetCampaignsResponse campaigns);

    // If the update fails, the old campaigns stay.
    Task<> UpdateCampaigns(CampaignQuery query, MediaCachingPolicy policy, std::stop_token stop = {});
    std::optional<Campaign> GetActiveCampaign(const std::string& placement, CampaignSelectionPolicy policy);
    // True if there is a campaign to show. Doesn't change the order of the campaigns.
    bool HasActiveCampaign(const std::string& placement) const;
    void OnImpression(const std::string& campaignId);
    // Call this when another service replaces this one. Ignores replies to earlier requests.
    void Drop();

    const std::shared_ptr<CreativeCache> Creatives;

private:
    void Apply(GetCampaignsResponse response);
    Task<HttpResponse> Match(CampaignQuery query, std::stop_token stop) const;
    // If `placement` is empty, returns the campaigns of all placements.
    std::vector<const Campaign*> GetActiveCampaigns(const std::string& placement, CampaignSelectionPolicy policy) const;
    // Returns the campaigns that may be shown now. The first one is next.
    std::vector<const Campaign*> GetPresentable(const std::string& placement, CampaignSelectionPolicy policy) const;
    void LoadDisplayedCampaigns();
    void StoreDisplayedCampaigns();

    Log logger;
    std::shared_ptr<IHttpRequester> requester;
    std::shared_ptr<IStorage> storage;
    std::shared_ptr<IStorage> cacheStorage;
    const bool isTesting;
    MediaCachingPolicy mediaCachingPolicy = MediaCachingPolicy::Automatic;
    std::optional<CappingServiceWithStorage> capping;
    std::vector<Campaign> campaigns;
    std::set<std::string> displayedCampaigns;  // shown since all campaigns had their turn
    bool isDropped = false;
};

}  // namespace brisklane
