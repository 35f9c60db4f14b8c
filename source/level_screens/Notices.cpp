/*
 * Shows plain notices and leads a player who is short of coins to the shop.
 */
#include "level_screens/Notices.h"

#include "board/LevelManager.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/neighbours/Store.h"

namespace brisklane {

void ShowNotice(std::string textId, PopupValue argument) {
    OneActionButtonPopup::Open({"strNotice", std::move(textId), "strOkay", std::move(argument)}, {},
                               {.forceOpen = true});
}

void AskForCoins(BasePopup& popup, BasePopup* opener) {
    if (!Shop::Exists()) return ShowNotice("strNotEnoughCoins");
    // In a level, both popups stay open behind the shop. Elsewhere `popup` closes first, then its
    // opener.
    if (!LevelManager::Instance()) {
        popup.ClosePopup(true);
        if (opener) opener->ClosePopup(false);
    }
    Shop::Get().OpenForCoins();
}

}  // namespace brisklane
