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

// Shows the maker's other games inside this one, and learns when one of them has sent a player here. Main thread.
//
//     if (const auto campaign = CrossPromoManager::Instance().GetActiveCampaign("SessionStart"))
//         CrossPromoManager::Instance().OpenPopup(*campaign);
class CrossPromoManager : public Singleton<CrossPromoManager>, public Campaigns {
public:
    CrossPromoManager();

    // Once in each start-up; before it there are no campaigns. Without a requester it makes its own.
    void Init(const Log& logger);
    void Init(const Log& logger, std::shared_ptr<IHttpRequester> requester, bool testMode = false);
    // Takes its campaigns from another service. What the last one has still asked for changes nothing any more.
    void Init(const Log& newLogger, std::shared_ptr<IHttpRequester> newRequester,
              std::shared_ptr<DefaultCampaignService> newService);
    // Fetches the campaigns that match the player and the audience. A failure leaves them as they were.
    Task<> UpdateCampaigns(std::shared_ptr<IAuthIdentityTokenProvider> authProvider, std::string baseUrl,
                           std::string language, std::stop_token stop = {},
                           MediaCachingPolicy policy = MediaCachingPolicy::Automatic);
    // The same for whoever plays now. Done after the first try, never fails, and tries again by itself until they have
    // come.
    Task<> FetchCampaigns();

    // The campaign to show at the placement now. Each answer is reported, and counts as a showing of its own.
    std::optional<Campaign> GetActiveCampaign(const std::string& placement,
                                              CampaignSelectionPolicy policy = CampaignSelectionPolicy::All);
    // Whether there is a campaign to show; to ask this counts as no showing. `Changed` tells when to ask again, also
    // for a game that stays open until its campaigns have ended: it fetches new ones once a day.
    bool HasActiveCampaign(const std::string& placement);
    // Where its picture or film is loaded from.
    std::string GetCachedCreativeContentSource(const Campaign& campaign) const;

    // --- pictures and films on this device. Each Init forgets who listens.
    Event<const std::string& /*name*/, std::int64_t /*bytes*/, std::chrono::milliseconds> CreativeCached;
    Event<const std::string& /*name*/, const std::string& /*url*/, const std::string& /*error*/> CreativeCacheFailed;
    Task<bool> CacheCreativeContent(const Campaign& campaign);
    Task<> CacheContent(const std::string& key, std::string bytes);
    bool CancelActiveCacheDownloads();
    int CreativeContentCacheRequestTimeoutSeconds() const;
    void SetCreativeContentCacheRequestTimeoutSeconds(int seconds);

    // --- the popup
    // `placementOverride` is that of the advert which it stands in for.
    void OpenPopup(const Campaign& campaign, PresentationType type = PresentationType::CrossPromo,
                   const std::string& placementOverride = {});
    void OpenPopup(const Media& media, const CrossPromoData& data);
    // The one popup that shows all campaigns.
    CrossPromoPresenter& GetPopupInstance();
    bool IsXPromoVisible = false;

    Event<const Campaign&> OnXPCampaign;
    Event<const Impression&> OnXPImpression;
    Event<const Impression&> OnXPClick;
    Event<const Impression&> OnXPComplete;  // the player came from another game
    Event<> OnXPromoOpen;
    Event<bool> OnXPromoPlaying;
    Event<> OnXPromoSuccess;  // watched for a reward, to the end
    Event<> OnXPromoClosed;

    // --- what the popup reports
    void OnCrossPromoImpression(const Impression& impression, const std::string& attributionURL = {});
    void OnCrossPromoClick(const Impression& impression);
    void OnCrossPromoClosed(const Impression& impression);
    void OnXPRendererPlaying(bool isPlaying) { OnXPromoPlaying(isPlaying); }
    void OnCrossPromoSuccess() { OnXPromoSuccess(); }
    // The store link, with the impression inside.
    std::string EmbedImpressionInUrl(const std::string& deepLinkUrl, const Impression& impression) const;

    // --- links by which the game was opened
    void CheckDeepLinkUrl(const std::string& url);
    // A link that led here, as the attribution service has found out later.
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
    std::shared_ptr<DefaultCampaignService> service;  // none before Init
    WeakRef<CrossPromoPresenter> popup;
    std::map<std::string, Campaign> found;  // by placement, for the home screens
    bool isListening = false;
    bool areCampaignsDue = false;                        // the last try to fetch them has failed
    std::optional<std::chrono::milliseconds> fetchedAt;  // by the device's uptime
};

}  // namespace brisklane
