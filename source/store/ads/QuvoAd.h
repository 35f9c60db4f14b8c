#pragma once

#include <string>

#include "store/ads/library/AdManager.h"

namespace brisklane {

// The base of the game's rewarded ads and interstitials. Remembers its last request in order to cancel it.
class QuvoAd : public WeakRefTarget {
public:
    // Call this when the game quits. Cancels the last request.
    void Close();

protected:
    void Request(AdUnitTypes unit, const std::string& placement, std::function<void(const AdResponse&)> answered = {});

private:
    std::stop_source lastRequest;
};

}  // namespace brisklane
