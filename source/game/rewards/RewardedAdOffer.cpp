/*
 * Shows a button while a rewarded ad is available and allowed, and pays out once the ad was
 * watched. Make and End add and remove the subscription that calls Refresh, and Watch blocks
 * further presses until the ad has answered.
 */
#include "game/rewards/RewardedAdOffer.h"

#include "game/GameReports.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Ads.h"

namespace brisklane {

void RewardedAdOffer::Make(Terms offered) {
    if (!terms) RewardedAds::Get().AvailabilityChanged.Add(this, &RewardedAdOffer::Refresh);
    terms = std::move(offered);
    Refresh();
}

void RewardedAdOffer::End() {
    if (!terms) return;
    RewardedAds::Get().AvailabilityChanged.Remove(this, &RewardedAdOffer::Refresh);
    if (screen) terms->show(false);
    terms.reset();
}

void RewardedAdOffer::Refresh() {
    if (!terms || !screen || isPlaying) return;
    terms->show(terms->isAllowed() && RewardedAds::Get().IsRewardedVideoAvailable(terms->placement));
}

void RewardedAdOffer::Watch() {
    // Without terms, the check ends before the exchange, so isPlaying stays false. Otherwise the
    // exchange sets it and returns the old value, which stops a second press.
    if (!terms || std::exchange(isPlaying, true)) return;
    const Terms asked = *terms;  // a copy, because `earned` may destroy the offer
    GameReports::RewardedAdClicked(asked.placement, asked.reported);
    const auto answered = [self = WeakRef(this), earned = asked.earned](AdResult result) {
        if (self) self->isPlaying = false;
        if (result == AdResult::Watched)
            earned();
        else
            TextFeedbackManager::ShowToast("strAdsLoadFailed");
        // Checked again, because `earned` may have destroyed the offer.
        if (self) self->Refresh();
    };
    RewardedAds::Get().ShowRewardedAd(answered, asked.placement, asked.screen);
}

}  // namespace brisklane
