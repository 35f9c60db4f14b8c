#pragma once

#include "meta_shell/HomeFeatures.h"

namespace brisklane {

// On the home screen while a street sale runs.
class StreetSaleIcon : public HomeIcon {
public:
    void Wake() override;
    void Init() override;
    void OnTapped();
};
BOOST_DESCRIBE_STRUCT(StreetSaleIcon, (HomeIcon), (OnTapped))

}  // namespace brisklane
