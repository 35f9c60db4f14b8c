#pragma once

#include "meta_shell/HomeFeatures.h"

namespace brisklane {

// An icon at the hub, visible during a street sale.
class StreetSaleIcon : public HomeIcon {
public:
    void Wake() override;
    void Init() override;
    void OnTapped();
};
BOOST_DESCRIBE_STRUCT(StreetSaleIcon, (HomeIcon), (OnTapped))

}  // namespace brisklane
