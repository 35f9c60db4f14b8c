/*
 * Turns the rule names in the configuration into callable rules and asks them whether an ad is
 * capped. `Add` looks up each name through `Find` and files the rule under its placement or ad
 * unit, and `IsPlacementCapped` consults both groups.
 */
#include "store/ads/library/ClientCapping.h"

#include <algorithm>

#include "foundation/build/DerivedTypes.h"

namespace brisklane {
namespace {

ClientCapping::Rule Find(const std::string& name, const Log& logger) {
    for (const auto& type : DerivedTypes<ClientCappingConditional>::GetAll())
        if (type.Name == name) return [rule = std::shared_ptr(type.Make())] { return rule->IsPlacementCapped(); };
    logger.ErrorFormat("There is no capping rule {}", name);
    return {};
}

}  // namespace

void ClientCapping::Add(const ClientCappingConditionalList& named, const Log& logger) {
    for (const auto& [placement, name] : named.PlacementConditionals)
        if (Rule rule = Find(name, logger)) Placements.emplace(placement, std::move(rule));
    for (const auto& [unit, names] : {std::pair(AdUnitTypes::rewarded_video, &named.RewardedAdConditionals),
                                      std::pair(AdUnitTypes::interstitial, &named.InterstitialConditionals)})
        for (const std::string& name : *names)
            if (Rule rule = Find(name, logger)) Units[unit].push_back(std::move(rule));
}

bool ClientCapping::IsPlacementCapped(AdUnitTypes unit, const std::string& placement) const {
    const auto ofPlacement = Placements.find(placement);
    // A placement's rule applies to whatever unit is asked about.
    if (ofPlacement != Placements.end() && ofPlacement->second()) return true;
    const auto ofUnit = Units.find(unit);
    return ofUnit != Units.end() && std::ranges::any_of(ofUnit->second, [](const Rule& rule) { return rule(); });
}

}  // namespace brisklane
