/*
 * Plays the rewarded ads for a continue one after another and then reports how many count.
 * `WatchAd` leads to `AdEnded`, which either waits and goes on through `CheckForAds` or ends with
 * `GiveReward`. `adsCompleted` drives it all: it picks the placement, decides whether to go on,
 * and is the result.
 */
#include "level_screens/out_of_moves/MultipleAdViewPopup.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "board/LevelManager.h"
#include "board/level_flow/Continues.h"
#include "engine/scene/Describe.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Ads.h"
#include "game/popups/PopupManager.h"
#include "level_screens/out_of_moves/ContinueOffer.h"

namespace brisklane {

DESCRIBE_COMPONENT(MultipleAdViewPopup);

constexpr double betweenAds = 1;  // seconds

void MultipleAdViewPopup::Open(int adsToWatch, Reward onReward) {
    PopupManager::Open(eGamePopups::MULTIPLE_AD_VIEW, {Request{adsToWatch, std::move(onReward)}},
                       {.onTopFtue = true, .forceOpen = true});
}

// The sample has no callback, which is why `GiveReward` checks for one.
const PopupSample sample({eGamePopups::MULTIPLE_AD_VIEW}, [](auto) { MultipleAdViewPopup::Open(1, {}); });

void MultipleAdViewPopup::OnOpen(Completion cb, PopupData data) {
    additionalData = std::move(data);
    OnSettingParent();
    if (cb) cb();
    request = Argument<Request>();
    // If not even the first ad is there, the popup closes with a message and `onReward` is not
    // called.
    if (RewardedAds::Get().IsRewardedVideoAvailable(Placement()))
        WatchAd();
    else
        End();
}

void MultipleAdViewPopup::OnClose(Completion cb) {
    Object().Destroy();
    if (cb) cb();
}

// The first ad has a placement of its own, and later ones share the second. The result changes as
// soon as `adsCompleted` does, so `WatchAd` asks once and uses that name throughout.
std::string MultipleAdViewPopup::Placement() const {
    return AdPlacement::ExtraMoves(AdTier(LevelManager::Instance()->continues->nRetryAttempt),
                                   adsCompleted == 0 ? 1 : 2);
}

void MultipleAdViewPopup::WatchAd() {
    const std::string placement = Placement();
    CustomAnalyticsEvent::LogRewardedAdClicked(placement, "outofmovepopup");
    // The popup may be destroyed while the ad runs, and the answer is then dropped.
    const auto answered = [self = WeakRef(this)](AdResult result) {
        if (self) self->AdEnded(result == AdResult::Watched, result == AdResult::Failed);
    };
    RewardedAds::Get().ShowRewardedAd(answered, placement, "OutOfMovePopup", false);
}

void MultipleAdViewPopup::AdEnded(bool watched, bool failed) {
    // If an ad fails or is missing after the player has watched one, count it as watched.
    if (watched || (failed && adsCompleted > 0)) ++adsCompleted;
    // Only an ad that was really watched leads to another. With 3 to watch, if the first is
    // watched and the second fails, 2 are counted and the reward is given at once. An ad that is
    // broken off is not counted.
    if (watched && adsCompleted < request.adsToWatch)
        CallLater(betweenAds, [this] { CheckForAds(); });
    else
        GiveReward();
}

void MultipleAdViewPopup::CheckForAds() {
    if (RewardedAds::Get().IsRewardedVideoAvailable(Placement()))
        WatchAd();
    else
        AdEnded(false, true);
}

void MultipleAdViewPopup::End() {
    ClosePopup(false);
    if (adsCompleted < request.adsToWatch) TextFeedbackManager::ShowToast("strAdsLoadFailed");
}

void MultipleAdViewPopup::GiveReward() {
    End();
    // The count can be lower than `adsToWatch`, even 0 if the first ad fails, so the receiver must
    // check it.
    if (request.onReward) request.onReward(adsCompleted);
}

}  // namespace brisklane
