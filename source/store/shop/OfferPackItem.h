#pragma once

#include "game/interfaces/Store.h"
#include "store/offers/OffersManager.h"
#include "store/shop/PackContents.h"

namespace brisklane {

// A special offer in the shop. It is there while its offer can be shown, and leaves when it is bought.
class OfferPackItem : public Component {
public:
    eOfferType offerType = eOfferType::PLAYER_SPECIFIC;
    WeakRef<Image> serverBg;                      // the offer's own picture
    std::vector<WeakRef<SceneObject>> defaultBg;  // shown when it has none
    WeakRef<Label> packTitle, packPriceText;
    WeakRef<PackContents> contents;
    WeakRef<Button> buyBtn;

    void Wake() override;
    // Whether there is one; its object is shown and hidden with it.
    bool UpdateUI();
    void OnPurchase();

private:
    void UpdatePrice();
    void NoteDelivery(const PurchaseOutcome& order);

    std::optional<RunningOffer> offer;
};
BOOST_DESCRIBE_STRUCT(OfferPackItem, (Component),
                      (offerType, serverBg, defaultBg, packTitle, packPriceText, contents, buyBtn, OnPurchase))

}  // namespace brisklane
