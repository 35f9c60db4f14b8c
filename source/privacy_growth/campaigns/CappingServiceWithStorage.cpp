/*
 * Remembers which campaigns were shown and when, and decides from this list whether another may be
 * shown. The list is loaded once, in the constructor, and saved as a whole after OnImpression and
 * Prune. Storage errors are logged and not thrown, so the caps go on working from memory.
 */
#include "privacy_growth/campaigns/CappingServiceWithStorage.h"

#include <algorithm>

#include "engine/core/WrongClock.h"
#include "foundation/storage/Convert.h"

namespace brisklane {
namespace {
constexpr const char* impressionsKey = "cross-promo-campaigns.dmp";
}

CappingServiceWithStorage::CappingServiceWithStorage(Log logger, std::shared_ptr<IStorage> storage,
                                                     CapConfiguration configuration)
    : logger(std::move(logger)), storage(std::move(storage)), configuration(configuration) {
    Load();
}

bool CappingServiceWithStorage::IsCapped() const {
    const int most = configuration.ImpressionCap.Count;
    // With a count of 3, the third impression makes this true. The cap's interval plays no part
    // here.
    return most != 0 && std::ssize(impressions) >= most;
}

bool CappingServiceWithStorage::CanPresent(const Campaign& campaign) const {
    return !IsCapped(campaign.Id, campaign.ImpressionCap) && !IsCapped(campaign.Id, campaign.FrequencyCap);
}

bool CappingServiceWithStorage::IsCapped(const std::string& campaignId, const CappingData& cap) const {
    if (cap.Count == 0) return false;
    // An interval of 3,600,000,000,000 nanoseconds becomes 3,600,000 milliseconds, so only
    // impressions from the last hour count.
    const UtcTime since = Clock::UtcNow() - std::chrono::milliseconds(cap.IntervalInMilliseconds());
    return std::ranges::count_if(impressions, [&](const CapImpression& shown) {
               // If the device's clock was set back, saved impressions can lie in the future.
               // Counting them would hold the campaign back until the clock had caught up.
               return shown.CampaignId == campaignId && shown.Date.at >= since && !IsInFuture(shown.Date.at);
           }) >= cap.Count;
}

void CappingServiceWithStorage::OnImpression(const std::string& campaignId) {
    impressions.push_back({campaignId, {Clock::UtcNow(), DateTime::Zone::Utc}});
    Save();
}

// Forgets campaigns that are no longer active, so that they don't use up the overall cap. An empty
// list of ids removes all impressions.
void CappingServiceWithStorage::Prune(const std::vector<std::string>& activeCampaignIds) {
    std::erase_if(impressions, [&](const CapImpression& shown) {
        return std::ranges::find(activeCampaignIds, shown.CampaignId) == activeCampaignIds.end();
    });
    Save();
}

void CappingServiceWithStorage::Load() {
    try {
        if (!storage->Exists(impressionsKey)) return;
        // If reading or parsing throws, nothing is assigned and the list stays empty.
        impressions = FromJson<std::vector<CapImpression>>(Convert::ToBytes(*storage->ReadStream(impressionsKey)));
    } catch (const std::exception& error) {
        logger.ErrorFormat("Exception {} when trying to read cap impression from storage", error.what());
    }
}

void CappingServiceWithStorage::Save() {
    try {
        storage->WriteTransactional(impressionsKey, *Convert::ToStream(ToJson(impressions)));
    } catch (const std::exception& error) {
        logger.ErrorFormat("Exception {} when trying to save cap impression to storage", error.what());
    }
}

}  // namespace brisklane
