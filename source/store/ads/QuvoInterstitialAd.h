#pragma once

#include <string>

#include "store/ads/QuvoAd.h"

namespace brisklane {

// Loads, shows and reports interstitials. `AdManager` must be initialised.
class QuvoInterstitialAd : public QuvoAd {
public:
    void Request(const std::string& placement);
    void Show(const std::string& placement);
};

}  // namespace brisklane
