#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks for the player's age. Only an answer closes it.
class AgeGatePopup : public BasePopup {
public:
    static void Open(std::function<void()> answered, PopupOptions options = {});

    void InitData() override;
    void Enabled() override;
    void OnSliderChange();
    void OnOK();

    WeakRef<Slider> AgeSlider;
    WeakRef<Label> AgeTxt;
    // The OK button is disabled until the player has moved the slider.
    WeakRef<SceneObject> okBtn, okBtnDisabled;

private:
    int Age() const;
};
BOOST_DESCRIBE_STRUCT(AgeGatePopup, (BasePopup), (AgeSlider, AgeTxt, okBtn, okBtnDisabled, OnSliderChange, OnOK))

}  // namespace brisklane
