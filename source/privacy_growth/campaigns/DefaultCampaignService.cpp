/*
 * Fetches campaigns from the server and chooses which one to show. UpdateCampaigns sends the
 * request through Match and hands the reply to Apply, which replaces the list and the capping
 * rules. GetActiveCampaign and HasActiveCampaign then filter that list through GetPresentable,
 * which finds nothing before the first Apply. OnImpression records what was shown, and this set,
 * kept on disk, makes the campaigns take turns even across restarts.
 */
#include "privacy_growth/campaigns/DefaultCampaignService.h"

#include <algorithm>

#include "engine/data/DataFolder.h"
#include "foundation/storage/Convert.h"
#include "foundation/storage/FileStorage.h"

namespace brisklane {
namespace {

constexpr const char* displayedCampaignsKey = "displayed_campaigns.json";
constexpr auto creativeLifetime = std::chrono::days(30);

// Rejects downloads without a web address, so that a server can't make the game read the player's files.
bool IsValid(const Campaign& campaign) {
    // Later code dereferences Creative without a check and relies on this rejection.
    if (!campaign.Creative) return false;
    const std::string& source = campaign.Creative->Source;
    return campaign.Creative->Embedded || source.empty() || source.starts_with("https://") ||
           source.starts_with("http://");
}

std::shared_ptr<IStorage> StorageFor(const char* folder, const Log& logger) {
    return std::make_shared<FileStorage>((DataFolder::Root() / folder).string(), logger);
}

}  // namespace

// `Creatives` and `cacheStorage` are separate objects over the same folder, so the pruning in
// UpdateCampaigns works on the folder of the creative cache.
DefaultCampaignService::DefaultCampaignService(Log logger, std::shared_ptr<IHttpRequester> requester, bool isTesting)
    : Creatives(std::make_shared<CreativeCache>(logger, StorageFor(CreativeCache::folder, logger))),
      logger(logger),
      requester(std::move(requester)),
      storage(StorageFor(folder, logger)),
      cacheStorage(StorageFor(CreativeCache::folder, logger)),
      isTesting(isTesting) {}

std::shared_ptr<DefaultCampaignService> DefaultCampaignService::WithCampaigns(Log logger,
                                                                              std::shared_ptr<IHttpRequester> requester,
                                                                              MediaCachingPolicy policy,
                                                                              GetCampaignsResponse campaigns) {
    auto service = std::make_shared<DefaultCampaignService>(std::move(logger), std::move(requester));
    service->mediaCachingPolicy = policy;
    service->Apply(std::move(campaigns));
    return service;
}

// An update that is still waiting for its reply sees the flag and throws before it can apply
// anything.
void DefaultCampaignService::Drop() {
    isDropped = true;
    Creatives->CancelActiveCacheDownloads();
}

// --- fetching

Task<HttpResponse> DefaultCampaignService::Match(CampaignQuery query, std::stop_token stop) const {
    // The copy keeps the requester alive while the coroutine is suspended.
    const auto asked = requester;
    HttpRequest request{.Method = "POST", .Uri = query.BaseUrl + "/v1.0/crosspromo/match"};
    SetJson(request, ToJson(GetCampaignsRequest{isTesting, query.Language, query.Metrics}));
    AuthIdentityToken token = AWAIT(query.AuthProvider->ProvideIdentityToken(stop));
    // Catches tokens that have expired by the device's clock. Those that only the server refuses
    // lead to a 401, which UpdateCampaigns handles.
    if (!token.IsValidAndNotExpiredAt(Clock::UtcNow())) token = AWAIT(query.AuthProvider->RefreshIdentityToken(stop));
    Bearer(request, token.Token);
    co_return AWAIT(asked->Request(std::move(request), stop));
}

Task<> DefaultCampaignService::UpdateCampaigns(CampaignQuery query, MediaCachingPolicy policy, std::stop_token stop) {
    // Keeps the service alive across the awaits, even if its owner lets go of it. The service must
    // therefore be owned by a shared_ptr.
    const auto self = shared_from_this();
    mediaCachingPolicy = policy;
    HttpResponse httpResponse = AWAIT(Match(query, stop));
    // Allows one retry with a refreshed token. A second 401 ends in the exception below.
    if (httpResponse.Status == 401) {
        AWAIT(query.AuthProvider->RefreshIdentityToken(stop));
        httpResponse = AWAIT(Match(query, stop));
    }
    if (httpResponse.Status != 200) throw HttpException(httpResponse);

    if (isDropped) throw TaskCanceledException();

    auto response = FromJson<GetCampaignsResponse>(httpResponse.Content);
    // Must be read before Apply, which moves the list out of the response.
    const bool hasCampaigns = response.Campaigns.has_value();
    Apply(std::move(response));
    if (!hasCampaigns) co_return;
    // Copies the ids instead of keeping pointers, because another Apply could replace the list
    // during the await below.
    std::vector<std::string> active;
    for (const Campaign* campaign : GetActiveCampaigns({}, CampaignSelectionPolicy::All))
        active.push_back(campaign->Id);
    // With a lifetime of 30 days, the limit on 31 March is 1 March.
    AWAIT(cacheStorage->Prune(Clock::LocalNow() - creativeLifetime, stop));
    // The service may have been dropped during the await, so the flag is checked again.
    if (!isDropped) capping->Prune(active);
}

// Loading comes first because it can throw, and then the old campaigns and capping stay as they
// were. Lower priority numbers come first, and equal ones keep the server's order: 2, 1, 1 becomes
// 1, 1, 2.
void DefaultCampaignService::Apply(GetCampaignsResponse response) {
    LoadDisplayedCampaigns();
    capping.emplace(logger, storage, response.GlobalCapConfig);
    campaigns = std::move(response.Campaigns).value_or(std::vector<Campaign>());
    std::erase_if(campaigns, [](const Campaign& campaign) { return !IsValid(campaign); });
    std::ranges::stable_sort(campaigns, {}, &Campaign::Priority);
}

// --- choosing

std::vector<const Campaign*> DefaultCampaignService::GetActiveCampaigns(const std::string& placement,
                                                                        CampaignSelectionPolicy policy) const {
    // The result points into `campaigns`, so it is valid only until the next Apply.
    std::vector<const Campaign*> active;
    std::set<std::string> excluded;
    for (const Campaign& campaign : campaigns) {
        if (Clock::UtcNow() > campaign.EndDate.at) continue;
        // Comes before the placement and cache checks, so a running campaign excludes others even
        // if it isn't eligible here itself.
        excluded.insert(campaign.ExcludedCampaigns.begin(), campaign.ExcludedCampaigns.end());
        if (!placement.empty() && campaign.Placement != placement) continue;
        // A control group campaign doesn't need its creative on the device to be chosen.
        if (policy == CampaignSelectionPolicy::All || campaign.IsInControlGroup ||
            Creatives->IsLocal(*campaign.Creative))
            active.push_back(&campaign);
    }
    // Has to wait for the end of the loop, because a later campaign may exclude an earlier one.
    // Two campaigns that exclude each other both disappear.
    std::erase_if(active, [&excluded](const Campaign* campaign) { return excluded.contains(campaign->Id); });
    return active;
}

std::vector<const Campaign*> DefaultCampaignService::GetPresentable(const std::string& placement,
                                                                    CampaignSelectionPolicy policy) const {
    if (!capping || capping->IsCapped()) return {};
    std::vector<const Campaign*> presentable = GetActiveCampaigns(placement, policy);
    std::erase_if(presentable, [this](const Campaign* campaign) { return !capping->CanPresent(*campaign); });
    // Moves campaigns not yet displayed to the front and keeps the priority order within both
    // groups. With A, B, C and A already displayed, the result is B, C, A.
    std::stable_partition(presentable.begin(), presentable.end(),
                          [this](const Campaign* campaign) { return !displayedCampaigns.contains(campaign->Id); });
    return presentable;
}

std::optional<Campaign> DefaultCampaignService::GetActiveCampaign(const std::string& placement,
                                                                  CampaignSelectionPolicy policy) {
    const std::vector<const Campaign*> presentable = GetPresentable(placement, policy);
    if (presentable.empty()) return {};
    // Prepares the runner-up, which is likely to be next once the first has been displayed.
    if (mediaCachingPolicy == MediaCachingPolicy::Automatic && presentable.size() > 1)
        Creatives->CacheCreativeContent(*presentable[1]);
    // Displayed campaigns are sorted to the back, so a displayed one in front means that all
    // presentable ones have had their turn. Clearing the set starts a new round, for the other
    // placements too.
    if (displayedCampaigns.contains(presentable[0]->Id)) {
        displayedCampaigns.clear();
        StoreDisplayedCampaigns();
    }
    return *presentable[0];
}

bool DefaultCampaignService::HasActiveCampaign(const std::string& placement) const {
    const std::vector<const Campaign*> presentable = GetPresentable(placement, CampaignSelectionPolicy::All);
    // Only the first campaign counts. If it belongs to the control group, the answer is false even
    // if others follow.
    return !presentable.empty() && !presentable[0]->IsInControlGroup;
}

// This, not GetActiveCampaign, marks a campaign as displayed, so one that was chosen but never
// shown keeps its turn.
void DefaultCampaignService::OnImpression(const std::string& campaignId) {
    displayedCampaigns.insert(campaignId);
    StoreDisplayedCampaigns();
    if (capping) capping->OnImpression(campaignId);
}

void DefaultCampaignService::LoadDisplayedCampaigns() {
    if (!cacheStorage->Exists(displayedCampaignsKey)) return;
    try {
        const auto stored =
            FromJson<std::vector<std::string>>(Convert::ToBytes(*cacheStorage->ReadStream(displayedCampaignsKey)));
        // Adds to the ids in memory instead of replacing them.
        displayedCampaigns.insert(stored.begin(), stored.end());
    } catch (const JsonError&) {
        cacheStorage->Delete(displayedCampaignsKey);  // otherwise, campaigns could never be loaded again
        throw;
    }
}

// A failure is only logged. The set in memory still controls the turns until the game restarts.
void DefaultCampaignService::StoreDisplayedCampaigns() {
    try {
        const std::vector<std::string> ids(displayedCampaigns.begin(), displayedCampaigns.end());
        cacheStorage->WriteTransactional(displayedCampaignsKey, *Convert::ToStream(ToJson(ids)));
    } catch (const std::exception&) {
        logger.Error("Error storing displayed campaign list: " + Describe(std::current_exception()));
    }
}

}  // namespace brisklane
