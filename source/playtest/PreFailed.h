#pragma once

#include "level_screens/IngameBasePopup.h"

namespace brisklane {

class ContinuePanel;
class TextBrisklane;

// Offers to continue a playtest for gems when the moves or the time have run out.
class PreFailed : public IngameBasePopup {
public:
    // Declines the offer, so the level is lost.
    void OnPopupClose() override;
    void Continue();

    WeakRef<TextBrisklane> title;
    WeakRef<ContinuePanel> gain;
    WeakRef<Label> price;
    WeakRef<Label> goals;

    void Enabled() override;
};
BOOST_DESCRIBE_STRUCT(PreFailed, (IngameBasePopup), (title, gain, price, goals, Continue))

}  // namespace brisklane
