#include "level_screens/OpenCoinShop.h"

#include "board/LevelManager.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Store.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"

namespace brisklane {

void CloseForHomeScreen(BasePopup& popup) {
    popup.ClosePopup(true);
    if (BasePopup* behind = PopupManager::Instance()->TopPopup()) behind->ClosePopup(false);
}

void OpenCoinShop(BasePopup& popup) {
    if (Shop::Exists() && !LevelManager::Instance()) CloseForHomeScreen(popup);
    OpenCoinShop();
}

void OpenCoinShop() {
    if (!Shop::Exists()) return TextFeedbackManager::ShowToast("strNotEnoughCoins");
    Shop::Get().OpenForCoins();
}

}  // namespace brisklane
