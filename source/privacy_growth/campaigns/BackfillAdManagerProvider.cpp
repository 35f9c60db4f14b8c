/*
 * Fills an advert's place with a campaign from CrossPromoManager. Show opens the manager's popup
 * and waits for its OnXPromoClosed event, which completes a task; both event handlers share one
 * local object that records whether the reward is earned.
 */
#include "privacy_growth/campaigns/BackfillAdManagerProvider.h"

#include "foundation/network/NetworkConnectionListener.h"
#include "privacy_growth/campaigns/CrossPromoManager.h"

namespace brisklane {
namespace {

// Their placements, not those of the adverts.
const char* CampaignPlacement(AdUnitTypes unit) {
    return unit == AdUnitTypes::interstitial ? "backfill_int" : "backfill_rv";
}

}  // namespace

bool BackfillAdManagerProvider::IsAvailable(AdUnitTypes unit) {
    return NetworkConnectionListener::Instance().IsInternetAvailable() &&
           CrossPromoManager::Instance().GetActiveCampaign(CampaignPlacement(unit));
}

Task<AdvertResult> BackfillAdManagerProvider::Show(AdUnitTypes unit, std::string placement) {
    CrossPromoManager& manager = CrossPromoManager::Instance();
    const auto campaign = manager.GetActiveCampaign(CampaignPlacement(unit));
    if (!campaign) throw ArgumentException("There is no campaign for " + placement);

    const bool isRewarded = unit == AdUnitTypes::rewarded_video;
    // The handlers refer to this object, which lives in the coroutine's frame and so outlasts the
    // wait.
    struct : Referable {
        bool isEarned = false;
        TaskSource<> closed;
    } showing;
    // An interstitial has nothing to earn, so it counts as watched from the start. A rewarded
    // video ends as Closed unless OnXPromoSuccess comes before the closing.
    showing.isEarned = !isRewarded;
    manager.OnXPromoSuccess.Add(&showing, [&showing] { showing.isEarned = true; });
    manager.OnXPromoClosed.Add(&showing, [&showing] { showing.closed.SetResult(); });
    manager.OpenPopup(*campaign,
                      isRewarded ? PresentationType::RewardedAdBackfill : PresentationType::InterstitialBackfill,
                      placement);
    const Task<> closing = showing.closed.GetTask();
    co_await closing;
    co_return showing.isEarned ? AdvertResult::Watched : AdvertResult::Closed;
}

}  // namespace brisklane
