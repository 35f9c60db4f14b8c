#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// Lets the player look at the finished area, all lit up, until a tap.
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
