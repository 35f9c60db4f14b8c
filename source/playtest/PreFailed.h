#pragma once

#include "level_screens/IngameBasePopup.h"

namespace brisklane {

class ContinuePanel;
class TextBrisklane;

// Offers to go on with a trial whose moves or time are used up, for gems.
class PreFailed : public IngameBasePopup {
public:
    // Declined: the level is lost.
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
