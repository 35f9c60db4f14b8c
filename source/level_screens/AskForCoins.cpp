/*
 * Opens the shop for coins, or shows a toast if there is no shop. The overload with popups closes
 * them first where needed, then calls the plain one.
 */
#include "level_screens/AskForCoins.h"

#include "board/LevelManager.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Store.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

void AskForCoins(BasePopup& popup, BasePopup* opener) {
    if (Shop::Exists() && !LevelManager::Instance()) {
        popup.ClosePopup(true);
        if (opener) opener->ClosePopup(false);
    }
    AskForCoins();
}

void AskForCoins() {
    if (!Shop::Exists()) return TextFeedbackManager::ShowToast("strNotEnoughCoins");
    Shop::Get().OpenForCoins();
}

}  // namespace brisklane
