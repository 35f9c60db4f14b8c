#pragma once

#include "game/popups/BasePopup.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

// Shows how coins that the player already owns fly to the top bar.
class GenericPremiumRewardPopup : public BasePopup {
public:
    // `title` is a text, not an id.
    static void Open(GrantedReward coins, std::string title = {}, PopupOptions options = {});

    void InitData() override;
    void OnPopupOpenComplete() override;

    WeakRef<SceneObject> coinObject;
    WeakRef<Label> coinsValue, headingTxt;
};
BOOST_DESCRIBE_STRUCT(GenericPremiumRewardPopup, (BasePopup), (coinObject, coinsValue, headingTxt))

}  // namespace brisklane
