#include "level_screens/out_of_moves/GUIEvents.h"

#include "engine/scene/Describe.h"
#include "level_screens/out_of_moves/PreFailedNew.h"

namespace brisklane {

DESCRIBE_COMPONENT(GUIEvents);

void GUIEvents::ActivateTapToReturn(eGamePopups popup) {
    prefailedPopup = popup;
    tapToReturn->SetActive(true);
}

void GUIEvents::TapToReturnDelegate() {
    tapToReturn->SetActive(false);
    PreFailedNew::Open(prefailedPopup);
}

}  // namespace brisklane
