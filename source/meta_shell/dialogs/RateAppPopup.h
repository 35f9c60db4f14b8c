#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks the player to rate the game in the store. The first rating brings coins.
class RateAppPopup : public BasePopup {
public:
    // `Offer` is for the game, and counts how often the player is asked. `Open` is for players who want to rate the
    // game.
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
