#include "level_screens/OpenCoinShop.h"

#include "board/LevelManager.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Store.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

void OpenCoinShop(BasePopup& popup, BasePopup* opener) {
    if (Shop::Exists() && !LevelManager::Instance()) {
        popup.ClosePopup(true);
        if (opener) opener->ClosePopup(false);
    }
    OpenCoinShop();
}

void OpenCoinShop() {
    if (!Shop::Exists()) return TextFeedbackManager::ShowToast("strNotEnoughCoins");
    Shop::Get().OpenForCoins();
}

}  // namespace brisklane
