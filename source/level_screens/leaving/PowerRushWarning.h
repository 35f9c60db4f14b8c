#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Shows what the player would lose by leaving the level. Only `Quit` leaves it. Closing the popup continues the level.
class PowerRushWarning : public BasePopup {
public:
    static void Open();

    void InitData() override;
    void Quit();
};
BOOST_DESCRIBE_STRUCT(PowerRushWarning, (BasePopup), (Quit))

}  // namespace brisklane
