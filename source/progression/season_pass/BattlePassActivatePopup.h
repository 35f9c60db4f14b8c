#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class BattlePassActivatePopup : public BasePopup {
public:
    void InitData() override;
    void CloseAsOutdated() override;
    void ActivateDelegate();

    WeakRef<CountDownTimer> timer;  // counts by itself; the season's bundles name it for older games
    WeakRef<Button> activateBtn;
    WeakRef<Label> buyText;
    WeakRef<SceneObject> outOfMoveTag;  // with what the level gets
    WeakRef<Label> moveCountText;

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

    WeakRef<SceneObject> outOfMoveTag;
    WeakRef<Label> moveCountText;
};
BOOST_DESCRIBE_STRUCT(BattlePassActivatedPopup, (BasePopup), (outOfMoveTag, moveCountText))

}  // namespace brisklane
