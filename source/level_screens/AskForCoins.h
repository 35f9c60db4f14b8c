#pragma once

namespace brisklane {

class BasePopup;

// For a button of `popup` that costs more coins than the player has: leads to the shop, or says what is missing. In a
// level the shop opens over the popup; at home it is a screen of its own, and the popup closes, like the one that
// opened it.
void AskForCoins(BasePopup& popup, BasePopup* opener = nullptr);
// The same for a window of the level's own scene.
void AskForCoins();

}  // namespace brisklane
