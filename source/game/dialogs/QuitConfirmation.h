#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Asks whether to leave the game.
class QuitConfirmation : public BasePopup {
public:
    void OnYes();
};
BOOST_DESCRIBE_STRUCT(QuitConfirmation, (BasePopup), (OnYes))

}  // namespace brisklane
