/*
 * Takes campaigns from the server to the player and reports what happens to them. FetchCampaigns
 * fills the service, GetActiveCampaign picks a campaign from it, and OpenPopup shows it in a popup
 * that is created once and used again. Impressions, clicks and closings come back through the
 * OnCrossPromo methods, which pass them on as events and to AnalyticsLayer. Links that brought a
 * player here from another game end in Complete. Init must come first, because most methods use
 * the service without checking it.
 */
#include "privacy_growth/campaigns/CrossPromoManager.h"

#include "backend/session/QuvoBackendService.h"
#include "engine/core/Guid.h"
#include "engine/core/Log.h"
#include "engine/device/AppLinks.h"
#include "engine/scene/SceneFile.h"
#include "game/texts/LanguageManager.h"
#include "privacy_growth/audience/AudienceManager.h"
#include "privacy_growth/campaigns/AnalyticsLayer.h"
#include "privacy_growth/campaigns/CrossPromoLinks.h"
#include "sdk/AttributionSdk.h"

namespace brisklane {

constexpr const char* popupTemplate = "CrossPromo/CrossPromoPopupTemplate";
constexpr HttpRequester::Configuration ownRequests{.Timeout = 15};
constexpr auto refetchInterval = std::chrono::days(1);

// Done here and not in Init, which can run again, so that AnalyticsLayer is attached only once.
CrossPromoManager::CrossPromoManager() { AnalyticsLayer::ListenTo(*this); }

// The shorter overloads create what the caller leaves out and pass it on; the last one does the
// work.
void CrossPromoManager::Init(const Log& newLogger) {
    Init(newLogger, std::make_shared<HttpRequester>(newLogger, ownRequests));
}

void CrossPromoManager::Init(const Log& newLogger, std::shared_ptr<IHttpRequester> newRequester, bool testMode) {
    auto newService = std::make_shared<DefaultCampaignService>(newLogger, newRequester, testMode);
    Init(newLogger, std::move(newRequester), std::move(newService));
}

// Can be called again to start afresh. The popup, the campaigns found for the home screens and the
// state of the last fetch all belong to the old service and are dropped with it.
void CrossPromoManager::Init(const Log& newLogger, std::shared_ptr<IHttpRequester> newRequester,
                             std::shared_ptr<DefaultCampaignService> newService) {
    if (popup) popup->Object().Destroy();  // create it again in the player's language
    if (service) service->Drop();
    found.clear();
    needsRefetch = false;
    // Without a time, HasActiveCampaign doesn't fetch on its own. The first fetch has to come from
    // a call to FetchCampaigns.
    fetchedAt.reset();
    logger = newLogger;
    requester = std::move(newRequester);
    service = std::move(newService);
    // Removes handlers from before this call, so whoever wants these events must subscribe again
    // after Init.
    CreativeCached.Clear();
    CreativeCacheFailed.Clear();
    // Passes on the events of the new cache, so that listeners can stay with the manager and
    // needn't know the service.
    service->Creatives->CreativeCached.Add(
        [this](const std::string& name, std::int64_t bytes, std::chrono::milliseconds elapsed) {
            CreativeCached(name, bytes, elapsed);
        });
    service->Creatives->CreativeCacheFailed.Add(
        [this](const std::string& name, const std::string& url, const std::string& error) {
            CreativeCacheFailed(name, url, error);
        });
    AnalyticsLayer::ReportDownloads(*service->Creatives);
    Campaigns::Register();
    Changed();
    // The game can restart in the same process, but a link must count only once.
    if (std::exchange(isListening, true)) return;
    // The session's retry event isn't only about campaigns, so this fetches again only if the last
    // attempt failed.
    Session().Retry.Add([this] {
        if (needsRefetch) FetchCampaigns();
    });
    AppLinks& links = AppLinks::Instance();
    // The link that started the game was opened before the handler below existed, so it has to be
    // read separately.
    CheckDeepLinkUrl(links.launch);
    links.opened.Add([this](const std::string& url) { CheckDeepLinkUrl(url); });
    AttributionSdk::Instance().DeferredLinkFound.Add(
        [this](const Value::Map& parameters) { SetDeferredDeepLinkInformation(parameters); });
}

// --- campaigns

Task<> CrossPromoManager::UpdateCampaigns(std::shared_ptr<IAuthIdentityTokenProvider> authProvider, std::string baseUrl,
                                          std::string language, std::stop_token stop, MediaCachingPolicy policy) {
    // If this throws, the exception goes to the caller and Changed isn't raised.
    AWAIT(service->UpdateCampaigns({std::move(authProvider), std::move(baseUrl), std::move(language),
                                    AudienceManager::Instance().GetAudienceParams()},
                                   policy, std::move(stop)));
    Changed();
}

Task<> CrossPromoManager::FetchCampaigns() {
    QuvoBackendService& backend = Session();
    // Init can replace the service during the wait. This copy shows afterwards whether the answer
    // still matters.
    const auto asked = service;
    needsRefetch = false;
    // Set before the request, so that HasActiveCampaign doesn't start another one while this is
    // running. A failed attempt counts too, because needsRefetch takes care of repeating it.
    fetchedAt = Clock::Uptime();
    try {
        AWAIT(UpdateCampaigns(backend.authService, backend.serverURL,
                              std::string(LanguageManager::Instance().CurrentLanguageShortCode())));
    } catch (const std::exception&) {
        // The failure belongs to a service that has been replaced. Going on would make the new one
        // fetch again for no reason.
        if (service != asked) co_return;
        LogWarning("CrossPromoManager.Instance.UpdateCampaigns {}", Describe(std::current_exception()));
        needsRefetch = true;
        backend.RetryLater();
    }
}

// Returns false before Init. If the last fetch was more than a day ago, this also starts a new one
// but doesn't wait for it, so the answer comes from the service as it is now.
bool CrossPromoManager::HasActiveCampaign(const std::string& placement) {
    if (fetchedAt && Clock::Uptime() - *fetchedAt > refetchInterval) FetchCampaigns();
    return service && service->HasActiveCampaign(placement);
}

// More than a lookup: a campaign that is found gets a new impression id and is reported through
// OnXPCampaign, so two calls in a row report it twice.
std::optional<Campaign> CrossPromoManager::GetActiveCampaign(const std::string& placement,
                                                             CampaignSelectionPolicy policy) {
    std::optional<Campaign> campaign = service->GetActiveCampaign(placement, policy);
    if (!campaign) return {};
    campaign->ImpressionUUID = NewGuid();
    GetCachedCreativeContentSource(*campaign);  // throws if the image is missing, before the campaign is reported
    OnXPCampaign(*campaign);
    // Campaigns in the control group have just been reported, but callers are told that there is
    // none, so nothing is shown.
    if (campaign->IsInControlGroup) return {};
    return campaign;
}

// The campaign must have a creative, as this isn't checked.
std::string CrossPromoManager::GetCachedCreativeContentSource(const Campaign& campaign) const {
    return service->Creatives->GetCachedCreativeContentSource(*campaign.Creative);
}

// --- images and videos

Task<bool> CrossPromoManager::CacheCreativeContent(const Campaign& campaign) {
    return service->Creatives->CacheCreativeContent(campaign);
}

Task<> CrossPromoManager::CacheContent(const std::string& key, std::string bytes) {
    return service->Creatives->CacheContent(key, std::move(bytes));
}

bool CrossPromoManager::CancelActiveCacheDownloads() { return service->Creatives->CancelActiveCacheDownloads(); }

int CrossPromoManager::CreativeContentCacheRequestTimeoutSeconds() const {
    return service->Creatives->CacheRequestTimeoutSeconds();
}

void CrossPromoManager::SetCreativeContentCacheRequestTimeoutSeconds(int seconds) {
    service->Creatives->SetCacheRequestTimeoutSeconds(seconds);
}

// --- the popup

void CrossPromoManager::OpenPopup(const Campaign& campaign, PresentationType type,
                                  const std::string& placementOverride) {
    // A campaign that replaces an advert is reported with both placements: backfill_int and an
    // override of level_end give backfill_int.level_end. In other cases the text stays empty.
    const bool namesAd = type != PresentationType::CrossPromo && !placementOverride.empty();
    // The source is looked up before the popup opens, so a missing built-in file throws while
    // nothing is visible yet.
    Show({.isVideo = !campaign.Creative->IsImage(), .what = GetCachedCreativeContentSource(campaign)},
         GetCrossPromoData(campaign, namesAd ? campaign.Placement + "." + placementOverride : ""), type);
}

// For callers that have the media and its data ready and need no Campaign. It's always presented
// as ordinary cross-promotion, not as a replaced advert.
void CrossPromoManager::OpenPopup(const Media& media, const CrossPromoData& data) {
    Show(media, data, PresentationType::CrossPromo);
}

void CrossPromoManager::Show(const Media& media, const CrossPromoData& data, PresentationType type) {
    // This can throw, so it comes before the flag is set. Otherwise IsXPromoVisible would stay
    // true without a popup, and Open would do nothing from then on.
    CrossPromoPresenter& presenter = GetPopupInstance();
    IsXPromoVisible = true;
    presenter.Object().SetActive(true);
    presenter.Present(media, data, this, type);
}

CrossPromoPresenter& CrossPromoManager::GetPopupInstance() {
    if (popup) return *popup;
    const WeakRef<SceneObject> made = CreateFromTemplate(popupTemplate);
    // A template that can't be created and one without a presenter both lead to the exception
    // below.
    popup = made ? made->Get<CrossPromoPresenter>() : nullptr;
    if (!popup)
        throw CrossPromoException(
            "Could not load UI from Resources. Ensure that the Video UI ispresent in the Resources folder.");
    // The popup is used again later, so it mustn't be destroyed together with the current scene.
    made->KeepAcrossScenes();
    return *popup;
}

void CrossPromoManager::OnCrossPromoImpression(const Impression& impression, const std::string& attributionURL) {
    service->OnImpression(impression.CampaignId);
    // The request isn't awaited, so a slow server doesn't delay the events below. An empty address
    // means that there is nothing to post.
    if (!attributionURL.empty()) PostViewAttribution(attributionURL);
    OnXPromoOpen();
    OnXPImpression(impression);
}

Task<> CrossPromoManager::PostViewAttribution(std::string url) {
    // Init can replace both members while the request is running, so the coroutine works with its
    // own copies.
    const Log log = logger;
    const auto asked = requester;
    try {
        AWAIT(asked->Request({.Uri = std::move(url)}));
    } catch (const std::exception& error) {
        log.ErrorFormat("Exception {}, {} when posting View attribution in cross promo manager", error.what(),
                        Describe(std::current_exception()));
    }
}

void CrossPromoManager::OnCrossPromoClick(const Impression& impression) { OnXPClick(impression); }

void CrossPromoManager::OnCrossPromoClosed(const Impression& impression) {
    // Cleared before the event goes out, so that a handler of OnXPromoClosed can already open
    // another campaign.
    IsXPromoVisible = false;
    AnalyticsLayer::PostXPClosed(impression);
    OnXPromoClosed();
}

// --- links

std::string CrossPromoManager::EmbedImpressionInUrl(const std::string& deepLinkUrl,
                                                    const Impression& impression) const {
    return EmbedDeeplinkData(deepLinkUrl, {.ImpressionId = impression.Id,
                                           .SourceAppId = impression.SourceAppId,
                                           .CampaignId = impression.CampaignId,
                                           .VendorId = impression.VendorId});
}

// Links without campaign data give no value, which Complete ignores, so any link may be passed in.
void CrossPromoManager::CheckDeepLinkUrl(const std::string& url) { Complete(TryGetXPDataFromDeepLinkUrl(url)); }

void CrossPromoManager::SetDeferredDeepLinkInformation(const Value::Map& parameters) {
    Complete(TryGetXPDataFromDeepLinkDictionary(parameters));
}

void CrossPromoManager::Complete(const std::optional<DeepLinkData>& link) {
    if (!link) return;
    // The other game may have left out some ids. They become empty texts, and the arrival is
    // reported all the same.
    const Impression impression{.Id = link->ImpressionId.value_or(""),
                                .CampaignId = link->CampaignId.value_or(""),
                                .SourceAppId = link->SourceAppId.value_or(""),
                                .VendorId = link->VendorId.value_or("")};
    OnXPComplete(impression);
}

// --- the home screens

bool CrossPromoManager::Find(const std::string& placement) {
    // Forgets the earlier result first. If the search then finds nothing or fails, Open can't show
    // an outdated campaign.
    found.erase(placement);
    // Catch errors in campaigns, because the hub must open anyway.
    CatchAndLog("looking for a campaign", [&] {
        // The campaign is kept for Open instead of being looked up again there, so the popup
        // carries the impression id that was reported here.
        if (auto campaign = GetActiveCampaign(placement)) found.emplace(placement, std::move(*campaign));
    });
    return found.contains(placement);
}

void CrossPromoManager::Open(const std::string& placement) {
    // A campaign may already be open in place of an ad. Let the player watch it to the end.
    const auto campaign = found.find(placement);
    // Does nothing if Find has no campaign for this placement.
    if (campaign != found.end() && !IsXPromoVisible) OpenPopup(campaign->second);
}

}  // namespace brisklane
