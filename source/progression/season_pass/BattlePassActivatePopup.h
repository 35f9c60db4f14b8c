#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class BattlePassActivatePopup : public BasePopup {
public:
    void InitData() override;
    void CloseAsOutdated() override;
    void ActivateDelegate();

    WeakRef<CountDownTimer> timer;  // unused, but bundles set it for older versions of the game
    WeakRef<Button> activateBtn;
    WeakRef<Label> buyText;
    WeakRef<SceneObject> outOfMoveTag;
    WeakRef<Label> moveCountText;

private:
    void UpdatePrice();
    void Leave() { ClosePopup(true); }
};
BOOST_DESCRIBE_STRUCT(BattlePassActivatePopup, (BasePopup),
                      (timer, activateBtn, buyText, outOfMoveTag, moveCountText, ActivateDelegate))

// Thanks the player for the purchase. The level continues when the popup closes.
class BattlePassActivatedPopup : public BasePopup {
public:
    void InitData() override;

    WeakRef<SceneObject> outOfMoveTag;
    WeakRef<Label> moveCountText;
};
BOOST_DESCRIBE_STRUCT(BattlePassActivatedPopup, (BasePopup), (outOfMoveTag, moveCountText))

}  // namespace brisklane
