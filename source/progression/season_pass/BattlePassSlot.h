/*
 * Declares a reward slot that remembers its tier and popup, so that taps and claims need no
 * arguments.
 */
#pragma once

#include "progression/RewardSlot.h"

namespace brisklane {

class BattlePassPopup;
struct PassTrack;

class BattlePassSlot : public RewardSlot {
public:
    // Selects the track for every lookup, so it must be set before Show.
    bool isPremium = false;
    engine::WeakRef<engine::SceneObject> claimBtn, tick, lock;

    void Show(BattlePassPopup& popup, int tier, bool isCompleted);
    void OnClaim();
    void OnTapped();

private:
    PassTrack& Track() const;
    const GenericRewardData& Reward() const;
    bool IsClaimable() const;
    const char* Message() const;

    engine::WeakRef<BattlePassPopup> screen;
    int tier = 0;
    // Kept from the last Show, because a claim draws the slot again with the same value.
    bool isCompleted = false;
};
BOOST_DESCRIBE_STRUCT(BattlePassSlot, (RewardSlot), (isPremium, claimBtn, tick, lock, OnClaim, OnTapped))

}  // namespace brisklane
