/*
 * Fills a shop card from the current offer of its type and takes the card away when a delivery has
 * ended that offer. UpdateUI keeps the offer in `offer`, which the price, the purchase and the
 * delivery handler then work from. An empty `offer` means that there is nothing to sell, and each
 * of them checks for it first.
 */
#include "store/shop/OfferPackItem.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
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
    // The card may be filled before the service is ready, so the price is written again at this
    // event.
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
    // A delivery of another product, or one that leaves the offer running, changes nothing on the
    // card.
    if (!offer || offer->Data.OfferPacks[0].ProductIDAndroid != order.productId ||
        !OffersManager::Instance().IsOver(offer->Data))
        return;
    offer.reset();
    buyBtn->interactable = false;
    if (IsActive()) contents->FlyAway(order.goods);
    // UpdateUI may find a new offer during the two seconds, and then the card stays.
    CallLater(secondsToLeave, [this] {
        if (!offer) Leave();
    });
}

// Lets the offers below move up smoothly.
void OfferPackItem::Leave() {
    CanvasGroup& whole = Object().Need<CanvasGroup>();
    float& bottom = Object().Need<VerticalLayout>().padding.bottom;
    // With a bottom padding of 10 and a height of 200, the padding runs from 10 to -190 while the
    // card fades, so the space it takes shrinks to nothing.
    const float height = Object().LocalRect().size.y, hidden = bottom - height;
    const auto show = [&whole, &bottom, height, hidden](float visible) {
        whole.alpha = visible;
        bottom = hidden + visible * height;
    };
    const auto leave = [this, show] {
        // An offer may also arrive during the fade, so `offer` decides again. show(1) restores the
        // alpha and the padding for the next time the card appears.
        Object().SetActive(offer.has_value());
        show(1);
    };
    Tween::Value(*this, 1, 0, 0.3f, show, {.end = leave});
}

void OfferPackItem::OnPurchase() {
    // The offer may have ended since the card was filled. The tap then hides the card and buys
    // nothing.
    if (!offer || OffersManager::Instance().IsOver(offer->Data)) return Object().SetActive(false);
    BuyOffer(offer->Data);
}

}  // namespace brisklane
