#pragma once

#include "meta_shell/HomeFeatures.h"
#include "store/offers/OffersSaveData.h"

namespace brisklane {

class CountDownTimer;
class UIIconAnimation;

// On the home screen for as long as an offer of its kind is shown.
class OfferIcon : public HomeIcon {
public:
    eOfferType offerType = eOfferType::UNIVERSAL;
    Ref<CountDownTimer> timer;
    Ref<UIIconAnimation> anim;

    void Wake() override;
    void Init() override;
    void OnTapped();

private:
    // It leaves when the time is up, and when the offer is bought.
    void HideWhenOver();
};
BOOST_DESCRIBE_STRUCT(OfferIcon, (HomeIcon), (offerType, timer, anim, OnTapped))

}  // namespace brisklane
