#pragma once

#include "game/popups/BasePopup.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

// Shows coins that the player has been given, while they fly into the top bar.
class GenericPremiumRewardPopup : public BasePopup {
public:
    // The title is a finished text, no id.
    static void Open(GrantedReward coins, std::string title = {}, PopupOptions options = {});

    void InitData() override;
    void OnPopupOpenComplete() override;

    WeakRef<SceneObject> coinObject;
    WeakRef<Label> coinsValue, headingTxt;
};
BOOST_DESCRIBE_STRUCT(GenericPremiumRewardPopup, (BasePopup), (coinObject, coinsValue, headingTxt))

}  // namespace brisklane
