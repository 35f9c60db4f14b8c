#pragma once

#include <string>

#include "store/adverts/QuvoAd.h"

namespace brisklane {

// Loads and shows the adverts between two screens, and reports them. Needs the advert library.
class QuvoInterstitialAd : public QuvoAd {
public:
    void Request(const std::string& placement);
    void Show(const std::string& placement);

private:
    // Since the first one has come, each showing is tried: there may be one again.
    bool isAvailable = false;
};

}  // namespace brisklane
