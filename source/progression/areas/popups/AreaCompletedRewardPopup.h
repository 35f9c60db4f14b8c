#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class AreaInfo;

// The chest of a finished area. Its button opens it; then the area is celebrated.
class AreaCompletedRewardPopup : public BasePopup {
public:
    static void Open(const AreaInfo& area);

    void InitData() override;
    void OnClaim();
    void OnPopupCloseComplete() override;

    WeakRef<Button> claimBtn;
};
BOOST_DESCRIBE_STRUCT(AreaCompletedRewardPopup, (BasePopup), (claimBtn, OnClaim))

}  // namespace brisklane
