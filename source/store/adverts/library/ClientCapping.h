#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "sdk/AdvertMediation.h"

namespace brisklane {

// The game's own rules that keep adverts away, asked before the networks' ones.
struct ClientCapping {
    using Rule = std::function<bool()>;  // whether it holds adverts back now

    std::map<std::string, Rule> Placements;
    std::map<AdUnitTypes, std::vector<Rule>> Units;

    bool IsPlacementCapped(AdUnitTypes unit, const std::string& placement) const {
        const auto ofPlacement = Placements.find(placement);
        if (ofPlacement != Placements.end() && ofPlacement->second()) return true;
        const auto ofUnit = Units.find(unit);
        return ofUnit != Units.end() && std::ranges::any_of(ofUnit->second, [](const Rule& rule) { return rule(); });
    }
};

}  // namespace brisklane
