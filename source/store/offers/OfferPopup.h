#pragma once

#include "game/interfaces/Store.h"
#include "game/popups/BasePopup.h"
#include "store/offers/OffersManager.h"
#include "store/shop/PackContents.h"

namespace brisklane {

// The layout of an offer, from the template store/offer_NAME.xml. NAME is the offer's `PopupLayout`.
class OfferLayout : public Component {
public:
    WeakRef<CountDownTimer> timer;
    WeakRef<Label> footer, bannerText, price, strikePrice;
    WeakRef<PackContents> contents;
    WeakRef<Button> buy;
    WeakRef<SceneObject> tick;
    std::vector<WeakRef<SceneObject>> backdrop;  // hidden if the offer has its own image
};
BOOST_DESCRIBE_STRUCT(OfferLayout, (Component),
                      (timer, footer, bannerText, price, strikePrice, contents, buy, tick, backdrop))

class OfferPopup : public BasePopup {
public:
    // `placement` is set if the offer opens by itself, and empty if the player has tapped it.
    static void Open(const RunningOffer& offer, std::optional<ePlacementForOffer> placement);
    static bool HasLayout(const std::string& name);

    void InitData() override;
    // Asks for confirmation before closing an offer that appears only once.
    void ClosePopup(bool playSound) override;
    void OnBuyOffer1();

    WeakRef<Label> header;
    WeakRef<Image> bgImage;
    WeakRef<SceneObject> offerDataLayoutParent;

private:
    void UpdateOfferUI(const OfferPack& pack);
    void UpdatePrice();
    void CountDown();
    void OnDelivered(const PurchaseOutcome& order);
    void ShowBought(const GrantedReward& goods);

    RunningOffer offer;
    WeakRef<OfferLayout> layout;
    bool settled = false;  // bought or declined
};
BOOST_DESCRIBE_STRUCT(OfferPopup, (BasePopup), (header, bgImage, offerDataLayoutParent, OnBuyOffer1))

}  // namespace brisklane
