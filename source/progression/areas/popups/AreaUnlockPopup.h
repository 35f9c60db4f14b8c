/*
 * Shows the next area, with a button that moves the player there.
 */
#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class AreaPreview;

class AreaUnlockPopup : public BasePopup {
public:
    static void Open(const std::string& areaName);

    void InitData() override;
    void OnUnlock();

    WeakRef<AreaPreview> areaImg;
    WeakRef<Label> areaName;
    WeakRef<Button> unlockBtn;

private:
    // Closes the popup once the new mural has loaded, or at once if the area isn't next.
    Routine Unlock();
};
BOOST_DESCRIBE_STRUCT(AreaUnlockPopup, (BasePopup), (areaImg, areaName, unlockBtn, OnUnlock))

}  // namespace brisklane
