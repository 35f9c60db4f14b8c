/*
 * Takes an ad through its states and turns the provider's reports into one result. `Play` starts
 * the ad, the provider reports through the `OnAd` methods, and `End` finishes the task by way of
 * `AdDispatcher`.
 */
#include "store/ads/library/AbstractAd.h"

#include <boost/describe/enum_to_string.hpp>

#include "engine/core/Clock.h"
#include "store/ads/library/AdDispatcher.h"

namespace brisklane {

Task<AdResult> AbstractAd::Play() {
    if (status != AdStatus::Ready) {
        logger.ErrorFormat("Cannot play {} when it isn't ready", NameOf(Unit));
        return FinishedTask(AdResult::Failed);
    }
    playedAt = Clock::RealTime();
    status = AdStatus::Loading;
    PresentAd();
    return ended.GetTask();
}

void AbstractAd::OnAdShown() {
    status = AdStatus::Playing;
    loadingTimeMS = static_cast<int>((Clock::RealTime() - playedAt) * 1000);
}

void AbstractAd::OnAdSuccess(const AdReward& paid) {
    status = AdStatus::Success;
    reward = paid;
}

void AbstractAd::OnAdClosed() {
    // Closing an interstitial counts as watching it. A rewarded ad needs `OnAdSuccess` first, and
    // otherwise ends as `Closed` if it was playing.
    if (Unit == AdUnitTypes::interstitial) status = AdStatus::Success;
    if (status == AdStatus::Success) return End(AdResult::Watched);
    if (status == AdStatus::Loading) return End(AdResult::Failed);  // the ad was never shown
    status = AdStatus::Failure;
    End(AdResult::Closed);
}

void AbstractAd::OnAdFailure() {
    status = AdStatus::Failure;
    End(AdResult::Failed);
}

void AbstractAd::End(AdResult result) {
    // Only the first result counts, even if a failure is followed by a close.
    if (std::exchange(hasEnded, true)) return;
    logger.InfoFormat("{} at {}: {}, shown after {} ms {}", NameOf(Unit), PlacementName,
                      boost::describe::enum_to_string(status, ""), loadingTimeMS,
                      reward.RewardAmount > 0 ? reward.ToString() : "");
    // Captures the task source rather than `this`, because the ad may be destroyed before the call
    // runs.
    AdDispatcher::Enqueue([ended = ended, result] { ended.SetResult(result); });
}

}  // namespace brisklane
