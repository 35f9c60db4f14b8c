#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

// For a button that only opens a popup:
//
//     <PopupDoor popup="CREDITS_POPUP"/><Button press="Open"/>
class PopupDoor : public engine::Component {
public:
    std::string popup;
    // Over a popup that is open, instead of after it.
    bool onTop = true;

    void Open();
};
BOOST_DESCRIBE_STRUCT(PopupDoor, (engine::Component), (popup, onTop, Open))

DESCRIBE_COMPONENT(PopupDoor);

void PopupDoor::Open() { PopupManager::Open(ReadPopupName(popup), {}, {.forceOpen = onTop}); }

}  // namespace brisklane
