#pragma once

#include "meta_shell/HomeFeatures.h"

namespace brisklane {

class CountDownTimer;

// On the home screen while a street sale runs.
class StreetSaleIcon : public HomeIcon {
public:
    Ref<CountDownTimer> timer;

    void Wake() override;
    void Init() override;
    void OnTapped();
};
BOOST_DESCRIBE_STRUCT(StreetSaleIcon, (HomeIcon), (timer, OnTapped))

}  // namespace brisklane
