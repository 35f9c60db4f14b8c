#pragma once

#include <string>

#include "store/ads/QuvoAd.h"

namespace brisklane {

// Loads and shows the adverts between two screens, and reports them. Needs the advert library.
class QuvoInterstitialAd : public QuvoAd {
public:
    void Request(const std::string& placement);
    void Show(const std::string& placement);
};

}  // namespace brisklane
