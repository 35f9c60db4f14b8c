/*
 * Shows the progress towards the next gift box and opens a full one when tapped. UpdateUserData
 * reads the profile, at the start and whenever the main UI is updated. While stars fly in,
 * StarCollectionNew calls Show and StarBoxStarCollected with its own count instead. A tap uses up
 * one box, grants a random gift and opens the reward popup.
 */
#include "meta_shell/home/StarGiftBox.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/core/Random.h"
#include "engine/draw/Label.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Slider.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/records/RewardsData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Ads.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/screen_parts/RewardBoxHandler.h"
#include "game/screen_parts/UIIconAnimation.h"
#include "meta_shell/home/StarBoxProgress.h"
#include "meta_shell/rewards/GenericBoxRewardPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(StarGiftBox);

void StarGiftBox::Start() {
    Player().MainUIUpdateCallback.Add(this, &StarGiftBox::UpdateUserData);
    celebration->InitRewardsCallback = [this] { count->Need<ClipPlayer>().Play("pop"); };
    UpdateUserData();
}

void StarGiftBox::UpdateUserData() {
    StarBoxProgress shown{Player().StarsCollected, Player().StackedStarBoxes};
    // Leave out the stars of a won level, because they fly in later.
    if (const int flying = MetaIngameDataBridge::Instance().StarsEarned; flying > 0)
        shown = StarBoxProgress::Before(shown, flying, Rewards().StarBoxStarCount);
    Show(shown.stars, shown.boxes);
}

void StarGiftBox::Show(int stars, int boxes) {
    const int wanted = Rewards().StarBoxStarCount;
    // Full boxes count too: 3 stars and 2 boxes of 10 are shown as "23/10".
    const int collected = stars + boxes * wanted;
    progressText->text = fmt::format("{}/{}", collected, wanted);
    // Keeps the range from being empty if the configured size is 0.
    progress->SetRange(0, static_cast<float>(std::max(1, wanted)));
    progress->SetValue(static_cast<float>(collected));
    count->SetActive(boxes > 0);
    count->NeedInChildren<Label>(true).text = std::to_string(boxes);
    box->UseActionState = boxes > 0;  // a full box asks for a tap
}

void StarGiftBox::StarBoxStarCollected(bool isFull) {
    auto& player = starIcon->Need<ClipPlayer>();
    // Don't interrupt the celebration of a full box for the stars that follow.
    if (isFull || !player.IsPlaying("BoxFull")) player.Play(isFull ? "BoxFull" : "StarCollected");
}

void StarGiftBox::OnStarBoxClicked() {
    const StarBoxReward& gifts = Rewards().StarGiftBoxRewards;
    // An empty list of gifts also ends here, because there would be nothing to draw from.
    if (Player().StackedStarBoxes <= 0 || gifts.RewardSets.empty())
        return TextFeedbackManager::ShowToast("strGiftBoxNotEnoughStars", Rewards().StarBoxStarCount);

    const auto drawn = static_cast<std::size_t>(Random::Rules().Range(0, static_cast<int>(gifts.RewardSets.size())));
    const GenericRewardData& gift = gifts.RewardSets[drawn];
    RewardBonus bonus{{}, AdPlacement::RewardDoubler1};
    // The bonus belongs to the gift with the same index. If the locked list is shorter, the bonus
    // has no reward.
    if (drawn < gifts.LockedRewardSets.size()) bonus.reward = gifts.LockedRewardSets[drawn];
    {
        // Using up the box and granting the gift belong to one transaction, so that neither is
        // saved without the other.
        const SaveTransaction opened;
        Player().ConsumeStarBox();
        GenericBoxRewardPopup::Open(RewardChest::Silver, {.reward = GrantReward(gift), .bonus = std::move(bonus)});
    }
    CustomAnalyticsEvent::LogFreeItemAnalytics(gift, "starbox_opened", 0);
}

}  // namespace brisklane
