#pragma once

#include <array>
#include <string>

#include "engine/core/Event.h"
#include "sdk/AdRecords.h"

namespace brisklane {

using namespace engine;

// What everybody may hear of the adverts, whichever provider they come from. All on the main thread.
struct AdEvents {
    struct Unit {
        Event<> OnAdRequested;  // not for those that the provider fetches by itself
        Event<const AdInfo&> OnAdLoaded;
        Event<const std::string& /*type*/, int /*code*/> OnAdError;  // "load_fail", "show_fail" or what else went wrong
    };
    Unit& Of(AdUnitTypes unit) { return units[static_cast<std::size_t>(unit)]; }

    Event<> OnProviderInitialized;
    // One has come, the last one has gone, or the player may see them again or no longer.
    Event<> OnStockChanged;
    // Over the whole screen, be it what a banner leads to. Each opening is followed by a closing, however it ends.
    Event<> OnAnyAdOpened;
    Event<> OnAnyAdClosed;
    Event<const AdInfo& /*the last that came*/, const std::string& /*placement*/> OnAdWillPlay;
    Event<const ImpressionData&> OnAdImpressionSuccess;
    Event<const std::string&> OnSegmentReceived;

private:
    std::array<Unit, std::size(allAdUnits)> units;
};

}  // namespace brisklane
