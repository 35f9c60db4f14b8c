#include "privacy_growth/campaigns/CrossPromoManager.h"

#include "analytics/pipeline/AnalyticsEvent.h"
#include "engine/core/Log.h"
#include "engine/data/DataFolder.h"
#include "engine/device/AppLinks.h"
#include "engine/scene/SceneFile.h"
#include "foundation/storage/FileStorage.h"
#include "privacy_growth/audience/AudienceManager.h"
#include "privacy_growth/campaigns/AnalyticsLayer.h"
#include "privacy_growth/campaigns/CrossPromoLinks.h"

namespace brisklane {
namespace {

constexpr const char* popupTemplate = "CrossPromo/CrossPromoPopupTemplate";

std::shared_ptr<IStorage> StorageFor(const char* folder, const Log& logger) {
    return std::make_shared<FileStorage>((DataFolder::Root() / folder).string(), logger);
}

}  // namespace

void CrossPromoManager::Init(const Log& logger, std::shared_ptr<IHttpRequester> requester, bool testMode) {
    if (service) service->Creatives->CancelActiveCacheDownloads();
    if (popup) popup->Object().Destroy();  // the player may have chosen another language
    service = std::make_shared<DefaultCampaignService>(logger, std::move(requester),
                                                       StorageFor(DefaultCampaignService::folder, logger),
                                                       StorageFor(CreativeCache::folder, logger), testMode);
    AnalyticsLayer::ReportDownloads(*service->Creatives);
    Campaigns::Register();
    // The game may start anew in the same process; a link counts once.
    if (std::exchange(followsLinks, true)) return;
    AppLinks& links = AppLinks::Instance();
    CheckDeepLinkUrl(links.launch);
    links.opened.Add([this](const std::string& url) { CheckDeepLinkUrl(url); });
}

// --- campaigns

Task<> CrossPromoManager::UpdateCampaigns(std::shared_ptr<IAuthIdentityTokenProvider> authProvider, std::string baseUrl,
                                          std::string language, std::stop_token stop, MediaCachingPolicy policy) {
    return service->UpdateCampaigns({std::move(authProvider), std::move(baseUrl), std::move(language),
                                     AudienceManager::Instance().GetAudienceParams()},
                                    policy, std::move(stop));
}

std::optional<Campaign> CrossPromoManager::GetActiveCampaign(const std::string& placement,
                                                             CampaignSelectionPolicy policy) {
    std::optional<Campaign> campaign = service->GetActiveCampaign(placement, policy);
    if (!campaign) return {};
    campaign->ImpressionUUID = NewGuid();
    AnalyticsLayer::PostXPCampaign(*campaign, GetCachedCreativeContentSource(*campaign));
    OnXPCampaign(*campaign);
    if (campaign->IsInControlGroup) return {};
    return campaign;
}

std::string CrossPromoManager::GetCachedCreativeContentSource(const Campaign& campaign) const {
    return service->Creatives->GetCachedCreativeContentSource(*campaign.Creative);
}

// --- the popup

void CrossPromoManager::OpenPopup(const Campaign& campaign, PresentationType type,
                                  const std::string& placementOverride) {
    CrossPromoPresenter& presenter = GetPopupInstance();
    IsXPromoVisible = true;
    presenter.Object().SetActive(true);
    presenter.Present(campaign, type, placementOverride);
}

CrossPromoPresenter& CrossPromoManager::GetPopupInstance() {
    if (popup) return *popup;
    const Ref<SceneObject> made = CreateFromTemplate(popupTemplate);
    popup = made ? made->Get<CrossPromoPresenter>() : nullptr;
    if (!popup)
        throw CrossPromoException(
            "Could not load UI from Resources. Ensure that the Video UI ispresent in the Resources folder.");
    made->KeepAcrossScenes();
    return *popup;
}

void CrossPromoManager::OnCrossPromoImpression(const Impression& impression) {
    service->OnImpression(impression.CampaignId);
    AnalyticsLayer::PostXPImpression(impression);
    OnXPromoOpen();
    OnXPImpression(impression);
}

void CrossPromoManager::OnCrossPromoClick(const Impression& impression) {
    AnalyticsLayer::PostXPClick(impression);
    OnXPClick(impression);
}

void CrossPromoManager::OnCrossPromoClosed(const Impression& impression) {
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

void CrossPromoManager::CheckDeepLinkUrl(const std::string& url) { Complete(TryGetXPDataFromDeepLinkUrl(url)); }

void CrossPromoManager::SetDeferredDeepLinkInformation(const Value::Map& parameters) {
    Complete(TryGetXPDataFromDeepLinkDictionary(parameters));
}

void CrossPromoManager::Complete(const std::optional<DeepLinkData>& link) {
    if (!link) return;
    const Impression impression{.Id = link->ImpressionId.value_or(""),
                                .CampaignId = link->CampaignId.value_or(""),
                                .SourceAppId = link->SourceAppId.value_or(""),
                                .VendorId = link->VendorId.value_or("")};
    AnalyticsLayer::PostXPComplete(impression);
    OnXPComplete(impression);
}

// --- the home screens

bool CrossPromoManager::Find(const std::string& placement) {
    found.erase(placement);
    // The home screen comes up whatever is wrong with a campaign.
    Guarded("campaign", [&] {
        if (auto campaign = GetActiveCampaign(placement)) found.emplace(placement, std::move(*campaign));
    });
    return found.contains(placement);
}

void CrossPromoManager::Open(const std::string& placement) {
    if (const auto campaign = found.find(placement); campaign != found.end()) OpenPopup(campaign->second);
}

}  // namespace brisklane
