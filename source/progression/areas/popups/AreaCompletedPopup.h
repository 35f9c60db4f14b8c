#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Shows the completed area with all its effects until the player taps.
class AreaCompletedPopup : public BasePopup {
public:
    static void Open();

    void InitData() override;
    void OnPopupOpenComplete() override;
    void OnTap();

    WeakRef<Button> tapToContinue;
};
BOOST_DESCRIBE_STRUCT(AreaCompletedPopup, (BasePopup), (tapToContinue, OnTap))

}  // namespace brisklane
