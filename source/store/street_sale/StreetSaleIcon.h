/*
 * Declares the home icon that opens the street sale and follows its rounds.
 */
#pragma once

#include "meta_shell/HomeFeatures.h"

namespace brisklane {

class StreetSaleIcon : public HomeIcon {
public:
    void Wake() override;
    void Init() override;
    void OnTapped();
};
BOOST_DESCRIBE_STRUCT(StreetSaleIcon, (HomeIcon), (OnTapped))

}  // namespace brisklane
