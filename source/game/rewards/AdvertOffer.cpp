/*
 * Keeps a button in step with whether a rewarded advert can be watched, and plays the advert on
 * request. Make stores the terms and subscribes Refresh to stock changes, and End undoes both.
 * While isPlaying is set, Refresh leaves the button as it is.
 */
#include "game/rewards/AdvertOffer.h"

#include "game/GameReports.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/neighbours/Adverts.h"

namespace brisklane {

void AdvertOffer::Make(Terms offered) {
    // Subscribes only for the first terms. Later calls just replace them, so Refresh isn't
    // registered twice.
    if (!terms) RewardedAdverts::Get().StockChanged.Add(this, &AdvertOffer::Refresh);
    terms = std::move(offered);
    Refresh();
}

void AdvertOffer::End() {
    if (!terms) return;
    RewardedAdverts::Get().StockChanged.Remove(this, &AdvertOffer::Refresh);
    if (screen) terms->show(false);
    terms.reset();
}

void AdvertOffer::Refresh() {
    if (!terms || !screen || isPlaying) return;
    terms->show(terms->isDue() && RewardedAdverts::Get().IsRewardedVideoAvailable(terms->placement));
}

void AdvertOffer::Watch() {
    if (!terms || std::exchange(isPlaying, true)) return;
    const Terms asked = *terms;  // its end may be the end of the offer
    GameReports::RewardedAdClicked(asked.placement, asked.reported);
    const auto answered = [self = Ref(this), earned = asked.earned](AdvertResult result) {
        if (self) self->isPlaying = false;
        if (result == AdvertResult::Watched)
            earned();
        else
            TextFeedbackManager::Tell("strAdsLoadFailed");
        // Must follow the reset of isPlaying, or Refresh would return early.
        if (self) self->Refresh();
    };
    RewardedAdverts::Get().ShowRewardedAd(answered, asked.placement, asked.screen);
}

}  // namespace brisklane
