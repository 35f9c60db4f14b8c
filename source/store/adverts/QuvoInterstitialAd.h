#pragma once

#include <string>

#include "engine/core/Ref.h"
#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// Loads and shows the adverts between two screens, and reports them. Needs the advert library.
class QuvoInterstitialAd : public Referable {
public:
    void Request(const std::string& placement);
    void Show(const std::string& placement);

private:
    // Since the first one has come, each showing is tried: there may be one again.
    bool isAvailable = false;
};

}  // namespace brisklane
