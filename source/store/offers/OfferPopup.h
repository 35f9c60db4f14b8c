#pragma once

#include "game/interfaces/Store.h"
#include "game/popups/BasePopup.h"
#include "store/offers/OffersManager.h"
#include "store/shop/PackContents.h"

namespace brisklane {

// How an offer is laid out: a template store/offer_NAME.xml, NAME being its `PopupLayout`.
class OfferLayout : public Component {
public:
    WeakRef<CountDownTimer> timer;
    WeakRef<Label> footer, bannerText, price, strikePrice;
    WeakRef<PackContents> contents;
    WeakRef<Button> buy;
    WeakRef<SceneObject> tick;                   // it is bought
    std::vector<WeakRef<SceneObject>> backdrop;  // gives way to an offer's own picture
};
BOOST_DESCRIBE_STRUCT(OfferLayout, (Component),
                      (timer, footer, bannerText, price, strikePrice, contents, buy, tick, backdrop))

class OfferPopup : public BasePopup {
public:
    // `placement`: where the offer comes up by itself; none for one that the player has tapped.
    static void Open(const RunningOffer& offer, std::optional<ePlacementForOffer> placement);
    static bool HasLayout(const std::string& name);

    void InitData() override;
    // An offer that comes only once has the player confirm it first.
    void ClosePopup(bool playSound) override;
    void OnBuyOffer1();

    WeakRef<Label> header;
    WeakRef<Image> bgImage;
    WeakRef<SceneObject> offerDataLayoutParent;

private:
    void UpdateOfferUI(const OfferPack& pack);
    void UpdatePrice();
    void CountDown();
    void NoteDelivery(const PurchaseOutcome& order);
    void ShowBought(const GrantedReward& goods);

    RunningOffer offer;
    WeakRef<OfferLayout> layout;
    bool settled = false;  // bought, or let go
};
BOOST_DESCRIBE_STRUCT(OfferPopup, (BasePopup), (header, bgImage, offerDataLayoutParent, OnBuyOffer1))

}  // namespace brisklane
