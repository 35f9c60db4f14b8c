/*
 * Builds the shop's cards from the catalogue and runs their purchases. Start creates the cards of
 * both types and keeps weak references to them, through which the prices are written again once
 * the purchase service is ready. A tap goes from the card up to ShopPacks, which places the order
 * and shows the outcome.
 */
#include "store/shop/ShopPacks.h"

#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/dialogs/PurchaseTexts.h"
#include "game/interfaces/Store.h"
#include "game/screen_parts/RemoteImage.h"
#include "store/purchases/Goods.h"

namespace brisklane {

DESCRIBE_COMPONENT(PackItem);
DESCRIBE_COMPONENT(ShopPacks);

void PackItem::Show(const StoreIAPItem& item) {
    pack = item;
    title->SetStringId(pack.TitleStringId);
    // The whole parent is switched, so nothing around an empty tag stays in view.
    tag->Object().Parent()->SetActive(!pack.PackTag.empty());
    if (!pack.PackTag.empty()) tag->SetStringId(pack.PackTag);
    if (const Sprite own = Sprite::Find(pack.AddressableKey))
        picture->sprite = own;
    else if (!pack.AddressableKey.empty())
        ShowRemoteImage(pack.AddressableKey, picture);
    // PurchaseIAP builds its order with the same OrderOf, so the card lists the rewards that the
    // order will name.
    contents->Show(RewardItems(OrderOf(pack).Reward));
    UpdatePrice();
}

void PackItem::UpdatePrice() { price->text = PriceText(ProductId()); }
// A card must therefore sit somewhere below a ShopPacks, which knows the placement and how
// messages open.
void PackItem::OnPurchase() { Object().NeedInParents<ShopPacks>().PurchaseIAP(*this); }

void ShopPacks::Start() {
    Fill(eStoreIAPItemType::GEMS_PACK, coinPack, shownCoins, *coins, *moreCoins);
    Fill(eStoreIAPItemType::COMBO_PACK, bundle, shownBundles, *bundles, *moreBundles);
    // The store may reply after the shop has opened.
    PurchaseService::Instance().Initialized.Add(this, &ShopPacks::UpdatePrices);
}

void ShopPacks::Fill(eStoreIAPItemType type, const Template& card, int shown, SceneObject& first, SceneObject& rest) {
    for (const StoreIAPItem& item : LoadedGameConfigurations::Instance().storeIAPConfig->IAPItemsList) {
        if (item.PackType != type) continue;
        // The catalogue's order decides which cards are in view: with `shown` at 3, the first
        // three of the type go to `first` and the later ones to `rest`.
        auto& pack = card.Create(shown-- > 0 ? &first : &rest)->Need<PackItem>();
        pack.Show(item);
        items.push_back(&pack);
    }
}

void ShopPacks::UpdatePrices() {
    for (const WeakRef<PackItem>& item : items) item->UpdatePrice();
}

void ShopPacks::PurchaseIAP(PackItem& item) {
    const PopupOptions options{.forceOpen = isPopup};
    PurchaseOrder shown = OrderOf(item.Pack());
    shown.Placement = placement;
    // The callback holds the options and a weak reference to the card instead of `this`, so it
    // doesn't depend on the shop still being open. If the card is gone or hidden, the message is
    // shown without the flight.
    Purchases::Get().OnPurchaseClicked(shown, [pack = WeakRef(&item), options](const PurchaseOutcome& outcome) {
        if (!outcome.bought) return ShowPurchaseError(outcome.reason, options);
        ShowPurchaseSuccess();
        if (pack && pack->IsActive()) pack->contents->FlyAway(outcome.goods);
    });
}

void ShopPacks::MoreOffersDelegate() {
    moreCoins->SetActive(true);
    moreBundles->SetActive(true);
    moreOffers->SetActive(false);
}

}  // namespace brisklane
