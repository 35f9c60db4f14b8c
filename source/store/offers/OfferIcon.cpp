/*
 * Shows an icon at the hub while its type of offer is running. Wake hides it, and Init turns it on
 * if the OffersManager agrees, then gives it the offer's skin and end time. A sale and the end of
 * the timer both lead to HideWhenOver, which can only hide: the icon returns with another Init.
 */
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"
#include "game/screen_parts/UIIconAnimation.h"
#include "game/timers/CountDownTimer.h"
#include "meta_shell/HomeFeatures.h"
#include "store/offers/OffersManager.h"
#include "store/offers/OffersSaveData.h"

namespace brisklane {

// An icon at the hub, visible while an offer of its type can be shown.
class OfferIcon : public HomeIcon {
public:
    eOfferType offerType = eOfferType::UNIVERSAL;
    WeakRef<CountDownTimer> timer;
    WeakRef<UIIconAnimation> anim;

    void Wake() override;
    void Init() override;
    void OnTapped();

private:
    void HideWhenOver();
};
BOOST_DESCRIBE_STRUCT(OfferIcon, (HomeIcon), (offerType, timer, anim, OnTapped))

DESCRIBE_COMPONENT(OfferIcon);

void OfferIcon::Wake() {
    OffersManager::Instance().Sold.Add(this, &OfferIcon::HideWhenOver);
    Object().SetActive(false);
}

void OfferIcon::Init() {
    OffersManager& offers = OffersManager::Instance();
    offers.GetOffersDetails();
    Object().SetActive(offers.CanShowOffer(offerType));
    // Current() is dereferenced below, which needs a running offer.
    if (!Object().IsActiveSelf()) return;
    const RunningOffer& offer = *offers.Current(offerType);
    if (!offer.Data.IconSkinName.empty()) anim->SetSpecificAnimation(offer.Data.IconSkinName);
    timer->AddListner([self = WeakRef(this)] {
        if (self) self->HideWhenOver();
    });
    // Universal offers end by the Pacific clock, the others by the device's local time.
    if (offerType == eOfferType::UNIVERSAL)
        timer->SetPstTime(offer.LocalEndTime);
    else
        timer->SetTime(offer.LocalEndTime);
}

// Asks the manager again, because Sold may concern an offer of another type.
void OfferIcon::HideWhenOver() {
    if (!OffersManager::Instance().CanShowOffer(offerType)) Object().SetActive(false);
}

void OfferIcon::OnTapped() { OffersManager::Instance().OpenOffer(offerType); }

}  // namespace brisklane
