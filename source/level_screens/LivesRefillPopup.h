#pragma once

#include "game/popups/BasePopup.h"

namespace engine {
class Label;
}

namespace brisklane {

// Fills the lives up for coins, or tells how long the next one takes.
class LivesRefillPopup : public BasePopup {
public:
    static void Open(PopupOptions options = {});

    void Start() override;
    void Update() override;
    void OnRefill();

    Ref<Label> timeText;
    Ref<Label> costText;
};
BOOST_DESCRIBE_STRUCT(LivesRefillPopup, (BasePopup), (timeText, costText, OnRefill))

}  // namespace brisklane
