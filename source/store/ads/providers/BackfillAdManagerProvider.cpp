/*
 * Offers campaigns through the same calls as the ad networks. A request and the creation of an ad
 * each look up the active campaign anew, and the ad then holds on to the one it was given. While
 * it is shown, events of the campaign manager and its popup become the ad's shown, success,
 * failure and closed steps.
 */
#include "store/ads/providers/BackfillAdManagerProvider.h"

#include <charconv>

#include "foundation/network/NetworkConnectionListener.h"
#include "privacy_growth/campaigns/CrossPromoManager.h"
#include "privacy_growth/campaigns/CrossPromoPresenter.h"

namespace brisklane {
namespace {

// Campaigns have their own placements, which differ from those of ads.
const char* PlacementFor(AdUnitTypes unit) {
    return unit == AdUnitTypes::interstitial ? "backfill_int" : "backfill_rv";
}

std::optional<Campaign> FindCampaign(AdUnitTypes unit) {
    const char* placement = PlacementFor(unit);
    // Stays empty if the lookup throws, so callers can't tell an error from a placement without a
    // campaign.
    std::optional<Campaign> found;
    // Catch errors in campaigns, because callers always need a reply.
    CatchAndLog(placement, [&] { found = CrossPromoManager::Instance().GetActiveCampaign(placement); });
    return found;
}

// Returns -1 if the id isn't a number.
int NumberOf(const std::string& id) {
    int number = 0;
    const char* end = id.data() + id.size();
    const auto [stop, error] = std::from_chars(id.data(), end, number);
    // The whole text has to be a number that fits an int: "42" gives 42, but "42a" stops before
    // the end, and an empty or too large number sets an error, so these give -1.
    return error == std::errc() && stop == end ? number : -1;
}

class BackfillAd : public AbstractAd {
public:
    BackfillAd(AdUnitTypes unit, const std::string& placement, const Log& logger, Campaign campaign)
        : AbstractAd(unit, placement, logger), campaign(std::move(campaign)) {}

private:
    void PresentAd() override {
        CrossPromoManager& manager = CrossPromoManager::Instance();
        // The listeners are added before the popup opens, so that none of its events is missed.
        manager.OnXPromoOpen.Add(this, &BackfillAd::OnAdShown);
        manager.OnXPromoSuccess.Add(this, [this] { OnAdSuccess({PlacementName}); });
        manager.OnXPromoClosed.Add(this, &BackfillAd::OnAdClosed);
        // Close the ad if its image can't be shown.
        CrossPromoPresenter& popup = manager.GetPopupInstance();
        popup.OnRendererError.Add(this, [this, &popup](const std::string&) {
            OnAdFailure();
            popup.Object().SetActive(false);
        });
        const bool isRewarded = Unit == AdUnitTypes::rewarded_video;
        manager.OpenPopup(campaign,
                          isRewarded ? PresentationType::RewardedAdBackfill : PresentationType::InterstitialBackfill,
                          PlacementName);
    }

    const Campaign campaign;
};

}  // namespace

Task<> BackfillAdManagerProvider::Initialize(const AdConfiguration&, const AdUserData&, bool) {
    const auto notify = [this] { events.OnAvailabilityChanged(); };
    // Availability depends on both the campaigns and the connection, so a change of either is
    // passed on.
    CrossPromoManager::Instance().Changed.Add(this, notify);
    NetworkConnectionListener::Instance().InternetAvailabilityChanged.Add(this, [notify](bool) { notify(); });
    return FinishedTask();
}

bool BackfillAdManagerProvider::HasAdAvailable(AdUnitTypes unit) const {
    return NetworkConnectionListener::Instance().IsInternetAvailable() &&
           CrossPromoManager::Instance().HasActiveCampaign(PlacementFor(unit));
}

void BackfillAdManagerProvider::RequestAd(AdUnitTypes unit, AdRequest request) {
    // Without a connection, no campaign is looked up and the reply keeps its default status.
    const bool isOnline = NetworkConnectionListener::Instance().IsInternetAvailable();
    AdResponse response;
    if (const auto campaign = isOnline ? FindCampaign(unit) : std::nullopt) {
        response.Status = ResponseStatus::Success;
        // A campaign whose id isn't a number still counts as a success, with -1 as the id.
        response.Id = NumberOf(campaign->Id);
    }
    if (request.ResponseCallback) request.ResponseCallback(response);
}

std::unique_ptr<AbstractAd> BackfillAdManagerProvider::CreateAd(AdUnitTypes unit, const std::string& placement) {
    // Looked up again, because the campaign found for the request wasn't kept.
    std::optional<Campaign> campaign = FindCampaign(unit);
    if (!campaign) throw ArgumentException("There is no campaign for " + placement);
    return std::make_unique<BackfillAd>(unit, placement, logger, std::move(*campaign));
}

}  // namespace brisklane
