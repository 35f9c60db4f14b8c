/*
 * Shows one reward of a tier, on either the free or the premium track, and lets the player claim
 * it. Show stores the popup, tier and completion, and the other methods derive the slot's state
 * from these and the pass manager. A claim goes through the manager, after which the slot draws
 * itself again and informs the popup.
 */
#include "progression/season_pass/BattlePassSlot.h"

#include "engine/scene/Describe.h"
#include "game/lives/LivesManager.h"
#include "game/sound/SoundBase.h"
#include "meta_shell/rewards/RewardFlights.h"
#include "progression/season_pass/BattlePassActivatePopup.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(BattlePassSlot);

PassTrack& BattlePassSlot::Track() const { return isPremium ? Pass().premium : Pass().free; }
// The track holds a pointer to the tier's member with its reward, so the same code serves both
// tracks.
const GenericRewardData& BattlePassSlot::Reward() const {
    return Pass().Tiers()[static_cast<std::size_t>(tier)].*Track().reward;
}
bool BattlePassSlot::IsClaimable() const {
    return isCompleted && (!isPremium || Pass().IsPremiumPassActivated()) && Pass().IsPending(Track(), tier);
}

void BattlePassSlot::Show(BattlePassPopup& popup, int shownTier, bool completed) {
    screen = &popup;
    tier = shownTier;
    isCompleted = completed;
    RewardSlot::Show(Reward());
    const bool isOpen = !isPremium || Pass().IsPremiumPassActivated();
    // A premium tier without a reward is a perk. It can't show a tick, although the pass may be
    // active.
    const bool isPerk = isPremium && Reward().GetRewardCount() == 0;
    // Without a reward, show the additional lives that come with the premium pass.
    if (isPerk) {
        item->Object().SetActive(true);
        item->icon->sprite = "ui/heart";
        item->amount->text = std::to_string(LivesManager::premiumPassLives);
        item->clock->SetActive(false);
    }
    claimBtn->SetActive(IsClaimable());
    // The tick means that a reward was already claimed: the tier is completed, the track is open
    // and nothing is pending.
    tick->SetActive(isCompleted && isOpen && !isPerk && !IsClaimable());
    lock->SetActive(!isOpen);
}

void BattlePassSlot::OnClaim() {
    const auto given = Pass().Claim(Track(), tier);
    // If the manager gives nothing, the slot stays as it is, without sound or flight.
    if (!given) return;
    SoundBase::PlayOneShot(IsChest() ? &SoundBase::giftBoxOpen : &SoundBase::itemCollect);
    for (const RewardItem& thing : given->Items()) {
        // Each item is put into the slot first, because its flight starts from the slot's icon.
        item->Show(thing);
        FlyReward(thing, item->icon->Object(), {});
    }
    // The loop left the last item in the slot. This restores the tier's own reward and replaces
    // the claim button with the current state.
    Show(*screen, tier, isCompleted);
    screen->OnClaimed();
    if (!isPremium) screen->ExplainRewards();
}

// --- tapping

const char* BattlePassSlot::Message() const {
    const bool isOpen = !isPremium || Pass().IsPremiumPassActivated();
    // An incomplete tier is explained first, so a locked premium slot has different texts before
    // and after its tier is completed.
    if (!isCompleted) return isOpen ? "strBattlePassTooltip1" : "strBattlePassTooltip3";
    if (!isOpen) return "strBattlePassTooltip4";
    return IsClaimable() ? "strClaimReward" : "strBattlePassTooltip2";
}

void BattlePassSlot::OnTapped() {
    if (isPremium && tier == 0 && !Pass().IsPremiumPassActivated()) return screen->ActivateDelegate();
    // A chest shows its contents until it is claimed. A completed premium chest without the pass
    // isn't claimable, so it gets the message about the lock instead.
    const bool isStillToCome = !isCompleted || IsClaimable();
    if (IsChest() && isStillToCome)
        ShowTooltip(*screen->tooltip, Object(), Reward());
    else
        screen->ShowInfo(Object(), Message());
}

}  // namespace brisklane
