/*
 * Offers the season pass in the shop and hides itself once the pass is sold. Start fills in the
 * picture and price at once, then subscribes to the purchase service, which triggers a second
 * update when it is initialized. A tap leads to the activation popup.
 */
#include "progression/season_pass/BattlePassPackItem.h"

#include "engine/scene/Describe.h"
#include "game/dialogs/PurchaseTexts.h"
#include "meta_shell/MainUI.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/PassPopups.h"
#include "progression/season_pass/PassSale.h"

namespace brisklane {

DESCRIBE_COMPONENT(BattlePassPackItem);

bool BattlePassPackItem::IsOffered() {
    return Pass().IsBattlePassActive() && !Pass().IsPremiumPassActivated() && !Pass().IsPiggyCollected();
}

void BattlePassPackItem::Start() {
    UpdateUI();
    PurchaseService::Instance().Initialized.Add(this, &BattlePassPackItem::UpdateUI);
    PassSale::Instance().Sold.Add(this, &BattlePassPackItem::Leave);
}

// Returns to the hub, where a popup thanks the player.
void BattlePassPackItem::Leave() {
    // Read this before hiding the object, because afterwards it would be false and the player
    // would stay on the current screen.
    const bool isInView = IsActive();
    Object().SetActive(false);
    if (isInView && MainUI::Instance()) MainUI::Instance()->RiderctToScreen(eGameScreens::HOME);
}

void BattlePassPackItem::UpdateUI() {
    if (const Sprite picture = Pass().ShopPicture()) bg->sprite = picture;
    packPriceText->text = PriceText(Pass().IAPProductId());
}

void BattlePassPackItem::OnActivate() {
    // The offer can lapse while the item is on screen, so a tap checks it again.
    if (!IsOffered()) return Object().SetActive(false);
    OpenPassPopup(eGamePopups::BATTLE_PASS_ACTIVATE_POPUP);
}

}  // namespace brisklane
