#pragma once

#include "game/rewards/AdvertOffer.h"
#include "meta_shell/HomeFeatures.h"

namespace engine {
class Label;
}

namespace brisklane {

// Coins for a watched advert, some times a day. It is there while an advert is ready.
class FreeCoinsIcon : public HomeIcon {
public:
    void OnFreeCoinsClick() { coins.Watch(); }

    Ref<Label> amount;

    void Wake() override;

private:
    void FreeGemsUpdate() { coins.Refresh(); }

    AdvertOffer coins{*this};
};
BOOST_DESCRIBE_STRUCT(FreeCoinsIcon, (HomeIcon), (amount, OnFreeCoinsClick))

}  // namespace brisklane
