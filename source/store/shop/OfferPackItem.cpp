#include "store/shop/OfferPackItem.h"

#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/dialogs/PurchaseTexts.h"
#include "store/offers/OfferImages.h"
#include "store/shop/Selling.h"

namespace brisklane {

DESCRIBE_COMPONENT(OfferPackItem);

namespace {
constexpr double secondsToLeave = 2;
}

void OfferPackItem::Wake() {
    Purchases::Get().Delivered.Add(this, &OfferPackItem::OnDelivered);
    PurchaseService::Instance().Initialized.Add(this, &OfferPackItem::UpdatePrice);
}

void OfferPackItem::UpdatePrice() {
    if (offer) packPriceText->text = PriceText(offer->Data.OfferPacks[0].ProductIDAndroid);
}

bool OfferPackItem::UpdateUI() {
    offer.reset();
    if (OffersManager::Instance().CanShowOffer(offerType)) offer = OffersManager::Instance().Current(offerType);
    Object().SetActive(offer.has_value());
    if (!offer) return false;
    const OfferPack& pack = offer->Data.OfferPacks[0];
    OfferImages::Show(offer->Data.ShopPanelImageUrl, *serverBg, defaultBg);
    packTitle->text = TextOf(offer->Data.Title, "Offer");
    UpdatePrice();
    contents->Show(RewardItems(pack.PackItems));
    buyBtn->interactable = true;
    return true;
}

void OfferPackItem::OnDelivered(const PurchaseOutcome& order) {
    if (!offer || offer->Data.OfferPacks[0].ProductIDAndroid != order.productId ||
        !OffersManager::Instance().IsOver(offer->Data))
        return;
    offer.reset();
    buyBtn->interactable = false;
    if (IsActive()) contents->FlyAway(order.goods);
    CallLater(secondsToLeave, [this] {
        if (!offer) Object().SetActive(false);
    });
}

void OfferPackItem::OnPurchase() {
    if (!offer || OffersManager::Instance().IsOver(offer->Data)) return Object().SetActive(false);
    BuyOffer(offer->Data);
}

}  // namespace brisklane
