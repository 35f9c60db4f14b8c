#pragma once

#include <vector>

#include "game/popups/BasePopup.h"

namespace brisklane {

class PowerRushTierPanel : public Component {
public:
    WeakRef<SceneObject> highlight;
    WeakRef<SceneObject> powerups;  // an image for each power-up; unused ones are hidden
};
BOOST_DESCRIBE_STRUCT(PowerRushTierPanel, (Component), (highlight, powerups))

class PowerRushPopup : public BasePopup {
public:
    // If `tierChanged` is true, the popup shows how the tier rises, and can't be closed before that.
    static void Open(bool tierChanged);

    void InitData() override;
    void OnPopupOpenComplete() override;
    void ClosePopup(bool playSound) override;

    WeakRef<Label> timer;
    WeakRef<Slider> slider;
    std::vector<WeakRef<PowerRushTierPanel>> tiers;
    std::vector<WeakRef<SceneObject>> waysOut;

private:
    void OnRoundChanged();
    void ShowRound();
    void ShowTime();
    void ShowTier(int tier);
    void SetExitsActive(bool on);
    void FillTiers();

    bool showTierChange = false;
};
BOOST_DESCRIBE_STRUCT(PowerRushPopup, (BasePopup), (timer, slider, tiers, waysOut))

}  // namespace brisklane
