#include "level_screens/OpenCoinShop.h"

#include "board/LevelManager.h"
#include "game/MetaIngameDataBridge.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Store.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

namespace {

// Moves the booster that an ad has brought for the next level to those that the player owns.
void KeepFreeBooster() {
    const BoostType won = std::exchange(MetaIngameDataBridge::Instance().FreeBooster, BoostType::None);
    if (won != BoostType::None) GrantReward({.Boosters = {{won, 1}}});
}

}  // namespace

void CloseForHomeScreen(BasePopup& popup) {
    KeepFreeBooster();  // otherwise, the popup before the level would ask the player before it closes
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
