#pragma once

#include "game/popups/BasePopup.h"

namespace engine {
class Label;
}

namespace brisklane {

// Asks the player to rate the game in the store, once for coins.
class RateAppPopup : public BasePopup {
public:
    // Offered by the game, which counts how often it does; without that, the player has asked for it.
    static void Offer(PopupOptions options = {});
    static void Open(PopupOptions options = {});

    void InitData() override;
    void OnRate();

    Ref<Label> rewardQtyTxt;
    Ref<SceneObject> rewardedPanel, nonRewardedPanel;

private:
    void GiveReward();
    int rewardedCoins = 0;
};
BOOST_DESCRIBE_STRUCT(RateAppPopup, (BasePopup), (rewardQtyTxt, rewardedPanel, nonRewardedPanel, OnRate))

}  // namespace brisklane
