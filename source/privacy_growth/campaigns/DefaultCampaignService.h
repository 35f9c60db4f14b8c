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

// Whether the picture or film of the campaign that comes next is downloaded ahead of time.
enum class MediaCachingPolicy { Automatic, None };
// LocalMedia: only those whose picture or film is on the device.
enum class CampaignSelectionPolicy { All, LocalMedia };

// An answer other than a success.
class HttpException : public Exception {
public:
    explicit HttpException(const HttpResponse& answer) : Exception(answer.ReasonPhrase), ErrorCode(answer.Status) {}
    const int ErrorCode;
};

// Who asks for campaigns, and where.
struct CampaignQuery {
    std::shared_ptr<IAuthIdentityTokenProvider> AuthProvider;
    std::string BaseUrl;
    std::string Language;
    std::map<std::string, std::string> Metrics;  // of the player
};

// The campaigns that match the player: fetches them, and chooses the one to show. All get their turn before any is
// shown again.
class DefaultCampaignService : public std::enable_shared_from_this<DefaultCampaignService> {
public:
    static constexpr const char* folder = "crosspromo";  // of the data folder

    DefaultCampaignService(Log logger, std::shared_ptr<IHttpRequester> requester, bool isTesting = false);
    // A service that has these campaigns from the start, without asking anybody.
    static std::shared_ptr<DefaultCampaignService> WithCampaigns(Log logger, std::shared_ptr<IHttpRequester> requester,
                                                                 MediaCachingPolicy policy,
                                                                 GetCampaignsResponse campaigns);

    // A failure leaves the campaigns as they were.
    Task<> UpdateCampaigns(CampaignQuery query, MediaCachingPolicy policy, std::stop_token stop = {});
    std::optional<Campaign> GetActiveCampaign(const std::string& placement, CampaignSelectionPolicy policy);
    // Whether there is a campaign to show; to ask does not take its turn.
    bool HasActiveCampaign(const std::string& placement) const;
    void OnImpression(const std::string& campaignId);
    // Another one has taken its place: what is still on its way to it comes to nothing.
    void Drop();

    const std::shared_ptr<CreativeCache> Creatives;

private:
    void Take(GetCampaignsResponse response);
    Task<HttpResponse> Match(CampaignQuery query, std::stop_token stop) const;
    // An empty placement stands for all of them.
    std::vector<const Campaign*> GetActiveCampaigns(const std::string& placement, CampaignSelectionPolicy policy) const;
    // Those that may be shown now, in their order.
    std::vector<const Campaign*> GetPresentable(const std::string& placement, CampaignSelectionPolicy policy) const;
    void LoadDisplayedCampaigns();
    void StoreDisplayedCampaigns();

    Log logger;
    std::shared_ptr<IHttpRequester> requester;
    std::shared_ptr<IStorage> storage;
    std::shared_ptr<IStorage> cacheStorage;
    const bool isTesting;
    MediaCachingPolicy mediaCachingPolicy = MediaCachingPolicy::Automatic;
    std::optional<CappingServiceWithStorage> capping;  // none before the first update
    std::vector<Campaign> campaigns;
    std::set<std::string> displayedCampaigns;  // since all have had their turn
    bool isDropped = false;
};

}  // namespace brisklane
