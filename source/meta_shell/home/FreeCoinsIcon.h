#pragma once

#include "meta_shell/HomeFeatures.h"

namespace engine {
class Label;
}

namespace brisklane {

// Coins for a watched advert, some times a day. It is there while an advert is ready.
class FreeCoinsIcon : public HomeIcon {
public:
    void OnFreeCoinsClick();

    Ref<Label> amount;

    void Wake() override;

private:
    void FreeGemsUpdate();

    bool isClicked = false;  // one advert at a time
};
BOOST_DESCRIBE_STRUCT(FreeCoinsIcon, (HomeIcon), (amount, OnFreeCoinsClick))

}  // namespace brisklane
