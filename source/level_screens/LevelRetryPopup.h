#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

class TextBrisklane;

// After a lost level: again, or home.
class LevelRetryPopup : public BasePopup {
public:
    // For the level that has just been lost or left.
    static void Open();

    void Start() override;
    void OnPlay();
    void ClosePopup(bool playSound) override;
    void OnDarkLayerClicked() override { ClosePopup(true); }

    Ref<TextBrisklane> LevelId;
};
BOOST_DESCRIBE_STRUCT(LevelRetryPopup, (BasePopup), (LevelId, OnPlay))

}  // namespace brisklane
