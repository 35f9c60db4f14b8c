#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks the player to rate the game in the store, once for coins.
class RateAppPopup : public BasePopup {
public:
    // `Offer`: the game asks by itself, and counts how often. `Open`: the player wants to rate it.
    static void Offer(PopupOptions options = {});
    static void Open(PopupOptions options = {});

    void InitData() override;
    void OnRate();

    WeakRef<Label> rewardQtyTxt;
    WeakRef<SceneObject> rewardedPanel, nonRewardedPanel;

private:
    void GiveReward();
    int rewardedCoins = 0;
};
BOOST_DESCRIBE_STRUCT(RateAppPopup, (BasePopup), (rewardQtyTxt, rewardedPanel, nonRewardedPanel, OnRate))

}  // namespace brisklane
