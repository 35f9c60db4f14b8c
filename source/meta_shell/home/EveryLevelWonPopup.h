#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Appears when the player has won the last level, even if the game was closed in between. Then leads to the league.
class EveryLevelWonPopup : public BasePopup {
public:
    static bool IsDue();
    static void Open();

    void InitData() override;
};
BOOST_DESCRIBE_STRUCT(EveryLevelWonPopup, (BasePopup), ())

}  // namespace brisklane
