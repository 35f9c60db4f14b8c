/*
 * Shows one offer and follows it until it is bought, declined or over. Open packs the offer into
 * the popup's arguments, and InitData unpacks it, creates the layout that the offer names and
 * fills it from the first pack. After that, purchase events, the timer and the buttons drive the
 * popup. They share `settled`: once it is set, prices stay as they are, the timer no longer closes
 * the popup, and closing needs no confirmation.
 */
#include "store/offers/OfferPopup.h"

#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/dialogs/PurchaseTexts.h"
#include "game/popups/PopupManager.h"
#include "game/texts/LanguageManager.h"
#include "game/timers/CountDownTimer.h"
#include "meta_shell/TopHudManager.h"
#include "store/offers/OfferImages.h"
#include "store/offers/OfferPlacementManager.h"
#include "store/offers/OfferRules.h"
#include "store/shop/Selling.h"

namespace brisklane {

DESCRIBE_COMPONENT(OfferLayout);
DESCRIBE_COMPONENT(OfferPopup);

namespace {

constexpr double secondsToTick = 1;

struct Contents {
    RunningOffer offer;
    std::optional<ePlacementForOffer> placement;
};
BOOST_DESCRIBE_STRUCT(Contents, (), (offer, placement))

std::string LayoutPath(const std::string& name) { return "store/offer_" + name; }

}  // namespace

bool OfferPopup::HasLayout(const std::string& name) { return HasTemplate(LayoutPath(name)); }

void OfferPopup::Open(const RunningOffer& offer, std::optional<ePlacementForOffer> placement) {
    PopupManager::Open(eGamePopups::OFFER_SINGLE_POPUP, PackArguments(Contents{offer, placement}));
}

// The order matters: the layout must exist before the image, the texts and the timer are set, and
// CountDown comes last because it may close the popup at once.
void OfferPopup::InitData() {
    OnClosing(TopHudManager::ShowAbovePopups());
    const auto given = UnpackArguments<Contents>();
    offer = given.offer;
    Purchases::Get().Delivered.Add(this, &OfferPopup::OnDelivered);
    PurchaseService::Instance().Initialized.Add(this, &OfferPopup::UpdatePrice);
    // Only an offer that opened by itself starts a pause. A tap on the icon leaves the placements
    // alone.
    if (given.placement) OfferPlacementManager::OfferShown(offer.Data.Id, *given.placement);
    header->text = TextOf(offer.Data.Title, "Offer");
    layout = CreateFromTemplate(LayoutPath(offer.Data.PopupLayout), offerDataLayoutParent.Get())->Get<OfferLayout>();
    OfferImages::Show(offer.Data.BgImageUrl, *bgImage, layout->backdrop);
    // Only the first pack is shown and sold, so the offer must have at least one.
    UpdateOfferUI(offer.Data.OfferPacks[0]);
    CountDown();
}

void OfferPopup::UpdateOfferUI(const OfferPack& pack) {
    layout->footer->text = TextOf(offer.Data.FooterText);
    layout->bannerText->text = TextOf(pack.BannerText);
    // The parent is switched, not just the label, so that no empty banner remains.
    layout->bannerText->Object().Parent()->SetActive(!layout->bannerText->text.empty());
    layout->contents->Show(RewardItems(pack.PackItems));
    UpdatePrice();
}

// Runs while the popup is filled and again when the purchase service is initialized. After a sale
// it must do nothing, or it would bring back the strike price that ShowBought has hidden.
void OfferPopup::UpdatePrice() {
    if (settled) return;
    const OfferPack& pack = offer.Data.OfferPacks[0];
    layout->price->text = PriceText(pack.ProductIDAndroid);
    layout->strikePrice->text = Purchases::Get().GetProductPriceString(pack.StrikeProductIDAndroid);
    layout->strikePrice->Object().SetActive(!layout->strikePrice->text.empty());
}

// Needs an offer with a valid type, as the type is dereferenced unchecked. Offers that appear once
// have no time limit, so their timer is hidden.
void OfferPopup::CountDown() {
    const eOfferType type = *TypeOf(offer.Data);
    CountDownTimer& timer = *layout->timer;
    timer.Object().Parent()->SetActive(type != eOfferType::ONE_TIME_SURFACE);
    if (type == eOfferType::ONE_TIME_SURFACE) return;
    if (OfferClock(type) >= offer.LocalEndTime) return BasePopup::ClosePopup(false);
    // Once the offer is bought, the end of its time must not close the popup while it still shows
    // the goods and the tick.
    timer.AddListner([self = WeakRef(this)] {
        if (self && !self->settled) self->BasePopup::ClosePopup(false);
    });
    if (type == eOfferType::UNIVERSAL)
        timer.SetPstTime(offer.LocalEndTime);
    else
        timer.SetTime(offer.LocalEndTime);
}

// Only an unsettled one-time offer asks first, because declining it is final. All others close
// directly.
void OfferPopup::ClosePopup(bool playSound) {
    if (TypeOf(offer.Data) != eOfferType::ONE_TIME_SURFACE || settled) return BasePopup::ClosePopup(playSound);
    const LanguageManager& texts = LanguageManager::Instance();
    ConfirmationPopup::OpenLocked(
        {texts.GetTextFromID("strOfferCloseConfirmTitle"), texts.GetTextFromID("strOfferCloseConfirmMsg"),
         texts.GetTextFromID("strWantIt"), texts.GetTextFromID("strMissOut")},
        [self = WeakRef(this)](bool wanted) {
            // If the player still wants the offer, the popup stays open. Otherwise std::exchange
            // settles it and tells whether it was settled before, so CloseOffer isn't called for
            // an offer that is already bought.
            if (wanted || !self) return;
            // The offer may have been bought while the confirmation was open.
            if (!std::exchange(self->settled, true)) OffersManager::Instance().CloseOffer(self->offer.Data);
            self->BasePopup::ClosePopup(false);
        },
        {.forceOpen = true});
}

// A matching product isn't enough: the manager must also regard this offer as over. `settled`
// keeps a second delivery from playing the animation again.
void OfferPopup::OnDelivered(const PurchaseOutcome& order) {
    const bool isThisOffer = order.productId == offer.Data.OfferPacks[0].ProductIDAndroid;
    if (isThisOffer && !settled && OffersManager::Instance().IsOver(offer.Data)) ShowBought(order.goods);
}

void OfferPopup::OnBuyOffer1() {
    if (OffersManager::Instance().IsOver(offer.Data)) {
        // Must be set before ClosePopup, which would otherwise ask for confirmation of a one-time
        // offer that is already over.
        settled = true;
        return ClosePopup(true);
    }
    BuyOffer(offer.Data);
}

// Turns the popup into a receipt that stays open: the goods fly away, everything needed for buying
// disappears, and the tick follows a second later.
void OfferPopup::ShowBought(const GrantedReward& goods) {
    settled = true;
    layout->timer->Object().Parent()->SetActive(false);
    layout->contents->FlyAway(goods);
    layout->buy->Object().SetActive(false);
    layout->strikePrice->Object().SetActive(false);
    layout->footer->Object().SetActive(false);
    CallLater(secondsToTick, [this] { layout->tick->SetActive(true); });
}

}  // namespace brisklane
