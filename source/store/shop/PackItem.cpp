/*
 * Fills a pack's card from its catalogue item and passes a tap on to the ShopPacks above it, which
 * makes the purchase.
 */
#include "store/shop/PackItem.h"

#include "engine/scene/Describe.h"
#include "game/dialogs/PurchaseTexts.h"
#include "game/screen_parts/RemotePicture.h"
#include "store/purchases/Goods.h"
#include "store/shop/ShopPacks.h"

namespace brisklane {

DESCRIBE_COMPONENT(PackItem);

void PackItem::Show(const StoreIAPItem& item) {
    pack = item;
    title->SetStringId(pack.TitleStringId);
    tag->Object().Parent()->SetActive(!pack.PackTag.empty());
    if (!pack.PackTag.empty()) tag->SetStringId(pack.PackTag);
    // The key is first tried as the name of a sprite and only then as a remote picture. An empty
    // key without a sprite leaves the picture as it was.
    if (const Sprite own = Sprite::Find(pack.AddressableKey))
        picture->sprite = own;
    else if (!pack.AddressableKey.empty())
        ShowRemotePicture(pack.AddressableKey, picture);
    contents->Show(RewardItems(OrderOf(pack).Reward));
    UpdatePrice();
}

void PackItem::UpdatePrice() { price->text = PriceText(ProductId()); }
void PackItem::OnPurchase() { Object().GetInParents<ShopPacks>()->PurchaseIAP(*this); }

}  // namespace brisklane
