#pragma once

namespace brisklane {

class BasePopup;

// Call this when a button of `popup` costs more coins than the player has. Opens the shop, or shows a message if there
// is none. In a level, the shop opens over the popup. At the hub, the shop is a screen below all popups, so `popup` and
// the one behind it are closed.
void OpenCoinShop(BasePopup& popup);
// For windows in the level's own scene. They stay open behind the shop.
void OpenCoinShop();

}  // namespace brisklane
