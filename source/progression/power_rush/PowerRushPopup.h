#pragma once

#include <vector>

#include "game/popups/BasePopup.h"

namespace brisklane {

// A step of the power rush in its popup.
class PowerRushTierPanel : public Component {
public:
    WeakRef<SceneObject> highlight;
    WeakRef<SceneObject> powerups;  // one picture for each; those that are too many are hidden
};
BOOST_DESCRIBE_STRUCT(PowerRushTierPanel, (Component), (highlight, powerups))

// What wins in a row bring.
class PowerRushPopup : public BasePopup {
public:
    // With `tierChanged` the player sees the tier rise, and can't leave before.
    static void Open(bool tierChanged);

    void InitData() override;
    void OnPopupOpenComplete() override;
    void ClosePopup(bool playSound) override;

    WeakRef<Label> timer;
    WeakRef<Slider> slider;
    std::vector<WeakRef<PowerRushTierPanel>> tiers;
    std::vector<WeakRef<SceneObject>> waysOut;  // seen once they can be pressed

private:
    void ShowTime();
    void ShowTier(int tier);
    void LetOut(bool on);
    void FillTiers();

    bool showTierChange = false;
};
BOOST_DESCRIBE_STRUCT(PowerRushPopup, (BasePopup), (timer, slider, tiers, waysOut))

}  // namespace brisklane
