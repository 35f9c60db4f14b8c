#pragma once

#include "game/popups/BasePopup.h"
#include "game/rewards/GenericRewardData.h"

namespace engine {
class Button;
}

namespace brisklane {

// The chest of a finished area. Its button opens it; then the area is celebrated.
class AreaCompletedRewardPopup : public BasePopup {
public:
    static void Open(const GenericRewardData& reward);

    void InitData() override;
    void OnClaim();
    void OnPopupCloseComplete() override;

    Ref<Button> claimBtn;
};
BOOST_DESCRIBE_STRUCT(AreaCompletedRewardPopup, (BasePopup), (claimBtn, OnClaim))

}  // namespace brisklane
