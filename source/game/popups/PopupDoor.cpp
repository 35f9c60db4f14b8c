#include "game/popups/PopupDoor.h"

#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(PopupDoor);

void PopupDoor::Open() { PopupManager::Open(ReadPopupName(popup), {}, {.forceOpen = onTop}); }

}  // namespace brisklane
