#pragma once

#include "game/interfaces/Store.h"
#include "store/offers/OffersManager.h"
#include "store/shop/PackContents.h"

namespace brisklane {

// A special offer in the shop, visible only while the offer can be shown.
class OfferPackItem : public Component {
public:
    eOfferType offerType = eOfferType::PLAYER_SPECIFIC;
    WeakRef<Image> serverBg;
    std::vector<WeakRef<SceneObject>> defaultBg;
    WeakRef<Label> packTitle, packPriceText;
    WeakRef<PackContents> contents;
    WeakRef<Button> buyBtn;

    void Wake() override;
    // Returns true if there is an offer. Also shows or hides the object.
    bool UpdateUI();
    void OnPurchase();

private:
    void UpdatePrice();
    void OnDelivered(const PurchaseOutcome& order);
    void Leave();

    std::optional<RunningOffer> offer;
};
BOOST_DESCRIBE_STRUCT(OfferPackItem, (Component),
                      (offerType, serverBg, defaultBg, packTitle, packPriceText, contents, buyBtn, OnPurchase))

}  // namespace brisklane
