#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Lists what leaving the level gives up, before it is left.
class PowerRushWarning : public BasePopup {
public:
    static void Open();

    void OnPopupOpenComplete() override;
    // Plays on.
    void ClosePopup(bool playSound) override;
    void OnDarkLayerClicked() override { ClosePopup(true); }
    void Quit();
};
BOOST_DESCRIBE_STRUCT(PowerRushWarning, (BasePopup), (Quit))

}  // namespace brisklane
