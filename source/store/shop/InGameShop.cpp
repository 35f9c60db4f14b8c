#include "store/shop/InGameShop.h"

#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(InGameShop);

void InGameShop::Open() { PopupManager::Open(eGamePopups::SHOP_INGAME, {}, {.forceOpen = true}); }

}  // namespace brisklane
