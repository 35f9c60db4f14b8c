#pragma once

namespace brisklane {

class BasePopup;

// Closes `popup` and the one behind it, which would cover the other home screens. Call this before you open such a
// screen. If one of them offers a level, the player keeps the free booster for it.
void CloseForHomeScreen(BasePopup& popup);

// Call this when a button of `popup` costs more coins than the player has. Opens the shop, or shows a message if there
// is none. In a level, the shop opens over the popup. At the hub, it is a home screen.
void OpenCoinShop(BasePopup& popup);
// For windows in the level's own scene. They stay open behind the shop.
void OpenCoinShop();

}  // namespace brisklane
