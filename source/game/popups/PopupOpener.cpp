#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

// Opens a popup when a button is pressed:
//
//     <PopupOpener popup="CREDITS_POPUP"/><Button press="Open"/>
class PopupOpener : public engine::Component {
public:
    std::string popup;
    // Opens the popup on top of others. If false, it waits until they are closed.
    bool onTop = true;

    void Open();
};
BOOST_DESCRIBE_STRUCT(PopupOpener, (engine::Component), (popup, onTop, Open))

DESCRIBE_COMPONENT(PopupOpener);

void PopupOpener::Open() { PopupManager::Open(ReadPopupName(popup), {}, {.forceOpen = onTop}); }

}  // namespace brisklane
