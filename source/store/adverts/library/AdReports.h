#pragma once

#include <array>
#include <optional>
#include <string>

#include "analytics/mirror/AnalyticsWrapper.h"
#include "sdk/AdvertMediation.h"

namespace brisklane {

// Follows what the mediation does with adverts, times it and reports it.
class AdReports : public Referable {
public:
    // Listens to the mediation from now on; rewarded adverts are being fetched already.
    AdReports();

    void OnLoadTriggered(AdUnitTypes unit);
    void OnWillPlay(AdUnitTypes unit, const std::string& placement);
    void OnPlayed(AdUnitTypes unit) { Of(unit).playingSince.reset(); }

private:
    struct Unit {
        std::optional<double> loadingSince;  // real time
        std::optional<double> playingSince;  // until the networks have counted the advert as seen
        AdData lastLoaded;
    };
    Unit& Of(AdUnitTypes unit) { return units[static_cast<std::size_t>(unit)]; }
    void OnLoaded(const AdvertMediation::Advert& advert);
    void OnSeen(const AdvertMediation::Advert& advert, const std::string& placement);

    std::array<Unit, 2> units;
};

}  // namespace brisklane
