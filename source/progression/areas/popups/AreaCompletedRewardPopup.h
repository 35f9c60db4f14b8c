#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class AreaInfo;

// The chest for completing an area. The celebration of the area follows when the player has opened the chest.
class AreaCompletedRewardPopup : public BasePopup {
public:
    static void Open(const AreaInfo& area);

    void InitData() override;
    void OnClaim();
    void OnPopupCloseComplete() override;

    WeakRef<Button> claimBtn;
    WeakRef<SceneObject> chest;
};
BOOST_DESCRIBE_STRUCT(AreaCompletedRewardPopup, (BasePopup), (claimBtn, chest, OnClaim))

}  // namespace brisklane
