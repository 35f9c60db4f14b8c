#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// For who has just won the last level. The way into the league follows.
class EveryLevelWonPopup : public BasePopup {
public:
    static bool IsDue();
    static void Open();

    void InitData() override;
};
BOOST_DESCRIBE_STRUCT(EveryLevelWonPopup, (BasePopup), ())

}  // namespace brisklane
