#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class CountDownTimer;

// Sells the premium pass.
class BattlePassActivatePopup : public BasePopup {
public:
    void InitData() override;
    void CloseAsOutdated() override;
    void ActivateDelegate();

    Ref<CountDownTimer> timer;  // counts by itself; the season's bundles name it for older games
    Ref<Button> activateBtn;
    Ref<Label> buyText;
    Ref<SceneObject> outOfMoveTag;  // with what the level gets
    Ref<Label> moveCountText;

private:
    void UpdatePrice();
    void Leave() { ClosePopup(true); }
};
BOOST_DESCRIBE_STRUCT(BattlePassActivatePopup, (BasePopup),
                      (timer, activateBtn, buyText, outOfMoveTag, moveCountText, ActivateDelegate))

// Thanks for the purchase; a level goes on behind it.
class BattlePassActivatedPopup : public BasePopup {
public:
    void InitData() override;

    Ref<SceneObject> outOfMoveTag;
    Ref<Label> moveCountText;
};
BOOST_DESCRIBE_STRUCT(BattlePassActivatedPopup, (BasePopup), (outOfMoveTag, moveCountText))

}  // namespace brisklane
