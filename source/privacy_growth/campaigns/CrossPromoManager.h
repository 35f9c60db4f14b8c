#pragma once

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "game/interfaces/HomeScreens.h"
#include "privacy_growth/campaigns/CrossPromoPresenter.h"
#include "privacy_growth/campaigns/DefaultCampaignService.h"

namespace brisklane {

struct CrossPromoException : Exception {
    using Exception::Exception;
};

// Shows the publisher's other games in this one, and reports players who come from one of them. Main thread.
//
//     if (const auto campaign = CrossPromoManager::Instance().GetActiveCampaign("SessionStart"))
//         CrossPromoManager::Instance().OpenPopup(*campaign);
class CrossPromoManager : public Singleton<CrossPromoManager>, public Campaigns {
public:
    CrossPromoManager();

    // Call this at each start, because there are no campaigns before that. Without `requester`, the manager creates its
    // own.
    void Init(const Log& logger);
    void Init(const Log& logger, std::shared_ptr<IHttpRequester> requester, bool testMode = false);
    // Uses the campaigns of another service. Ignores replies to the old one.
    void Init(const Log& newLogger, std::shared_ptr<IHttpRequester> newRequester,
              std::shared_ptr<DefaultCampaignService> newService);
    // Loads the campaigns that match the player and the audience. If that fails, the old campaigns stay.
    Task<> UpdateCampaigns(std::shared_ptr<IAuthIdentityTokenProvider> authProvider, std::string baseUrl,
                           std::string language, std::stop_token stop = {},
                           MediaCachingPolicy policy = MediaCachingPolicy::Automatic);
    // Like `UpdateCampaigns`, but for the current player. The task finishes after the first attempt and never fails.
    // The manager repeats the request until it succeeds.
    Task<> FetchCampaigns();

    // Returns the campaign to show at the placement now. Each call reports the campaign and gives it a new impression
    // id.
    std::optional<Campaign> GetActiveCampaign(const std::string& placement,
                                              CampaignSelectionPolicy policy = CampaignSelectionPolicy::All);
    // True if there is a campaign to show. Doesn't count as an impression. `Changed` is raised when the result may have
    // changed. Loads new campaigns once a day, because the game may stay open until the old ones have ended.
    bool HasActiveCampaign(const std::string& placement);
    std::string GetCachedCreativeContentSource(const Campaign& campaign) const;

    // --- images and videos on this device. `Init` removes all listeners.
    Event<const std::string& /*name*/, std::int64_t /*bytes*/, std::chrono::milliseconds> CreativeCached;
    Event<const std::string& /*name*/, const std::string& /*url*/, const std::string& /*error*/> CreativeCacheFailed;
    Task<bool> CacheCreativeContent(const Campaign& campaign);
    Task<> CacheContent(const std::string& key, std::string bytes);
    bool CancelActiveCacheDownloads();
    int CreativeContentCacheRequestTimeoutSeconds() const;
    void SetCreativeContentCacheRequestTimeoutSeconds(int seconds);

    // --- the popup
    // `placementOverride` is the placement of the ad that the campaign replaces.
    void OpenPopup(const Campaign& campaign, PresentationType type = PresentationType::CrossPromo,
                   const std::string& placementOverride = {});
    void OpenPopup(const Media& media, const CrossPromoData& data);
    CrossPromoPresenter& GetPopupInstance();
    bool IsXPromoVisible = false;

    Event<const Campaign&> OnXPCampaign;
    Event<const Impression&> OnXPImpression;
    Event<const Impression&> OnXPClick;
    Event<const Impression&> OnXPComplete;  // the player came from another game
    Event<> OnXPromoOpen;
    Event<bool> OnXPromoPlaying;
    Event<> OnXPromoSuccess;  // the player has watched to the end for a reward
    Event<> OnXPromoClosed;

    // --- reports from the popup
    void OnCrossPromoImpression(const Impression& impression, const std::string& attributionURL = {});
    void OnCrossPromoClick(const Impression& impression);
    void OnCrossPromoClosed(const Impression& impression);
    void OnXPRendererPlaying(bool isPlaying) { OnXPromoPlaying(isPlaying); }
    void OnCrossPromoSuccess() { OnXPromoSuccess(); }
    std::string EmbedImpressionInUrl(const std::string& deepLinkUrl, const Impression& impression) const;

    // --- links that opened the game
    void CheckDeepLinkUrl(const std::string& url);
    // Handles a link that led here but was only found later by the attribution service.
    void SetDeferredDeepLinkInformation(const Value::Map& parameters);

    // --- the home screens
    bool Find(const std::string& placement) override;
    void Open(const std::string& placement) override;

private:
    void Show(const Media& media, const CrossPromoData& data, PresentationType type);
    Task<> PostViewAttribution(std::string url);
    void Complete(const std::optional<DeepLinkData>& link);

    Log logger;
    std::shared_ptr<IHttpRequester> requester;
    std::shared_ptr<DefaultCampaignService> service;
    WeakRef<CrossPromoPresenter> popup;
    std::map<std::string, Campaign> found;  // by placement, for the hub
    bool isListening = false;
    bool needsRefetch = false;
    std::optional<std::chrono::milliseconds> fetchedAt;  // by the device's uptime
};

}  // namespace brisklane
