#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Lists what leaving the level gives up, before it is left. Any other way out plays on.
class PowerRushWarning : public BasePopup {
public:
    static void Open();

    void InitData() override;
    void Quit();
};
BOOST_DESCRIBE_STRUCT(PowerRushWarning, (BasePopup), (Quit))

}  // namespace brisklane
