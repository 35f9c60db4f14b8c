#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class TextBrisklane;

// After a lost level: again, or home.
class LevelRetryPopup : public BasePopup {
public:
    void Start() override;
    void OnPlay();
    void ClosePopup(bool playSound) override;
    void OnDarkLayerClicked() override { ClosePopup(true); }

    Ref<TextBrisklane> LevelId;
};
BOOST_DESCRIBE_STRUCT(LevelRetryPopup, (BasePopup), (LevelId, OnPlay))

}  // namespace brisklane
