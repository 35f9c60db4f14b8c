#pragma once

#include <array>
#include <string>

#include "engine/core/Event.h"
#include "sdk/AdRecords.h"

namespace brisklane {

using namespace engine;

// The ad events of all providers. Raised on the main thread.
struct AdEvents {
    struct Unit {
        Event<> OnAdRequested;  // not raised for ads that the provider loads by itself
        Event<const AdInfo&> OnAdLoaded;
        Event<const std::string& /*type*/, int /*code*/> OnAdError;  // "load_fail", "show_fail" or another error
    };
    Unit& Of(AdUnitTypes unit) { return units[static_cast<std::size_t>(unit)]; }

    Event<> OnProviderInitialized;
    // Raised when `AdManager::HasReady` may return another result than before.
    Event<> OnAvailabilityChanged;
    // Raised for full-screen ads and for pages that a banner opens. Each `OnAnyAdOpened` is followed by one
    // `OnAnyAdClosed`, even after an error.
    Event<> OnAnyAdOpened;
    Event<> OnAnyAdClosed;
    Event<const AdInfo& /*last loaded*/, const std::string& /*placement*/> OnAdWillPlay;
    Event<const ImpressionData&> OnAdImpressionSuccess;
    Event<const std::string&> OnSegmentReceived;

private:
    std::array<Unit, std::size(allAdUnits)> units;
};

}  // namespace brisklane
