// The game's own rules that prevent ads, checked before those of the ad networks. Register a rule in its own source
// file, so that the configuration can name it:
//
//     const bool joined = DerivedTypes<ClientCappingConditional>::Add<NoneAtNight>("Quvo.Ads.Night");
#pragma once

#include <boost/describe/class.hpp>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "foundation/logging/Log.h"
#include "sdk/AdRecords.h"

namespace brisklane {

struct ClientCappingConditional {
    virtual ~ClientCappingConditional() = default;
    virtual bool IsPlacementCapped() = 0;
};

struct PlacementConditionalEntry {
    std::string PlacementName;
    std::string Conditional;
};
BOOST_DESCRIBE_STRUCT(PlacementConditionalEntry, (), (PlacementName, Conditional))

// Lists rules by the full names of their types, such as "brisklane::NoneAtNight".
struct ClientCappingConditionalList {
    std::vector<PlacementConditionalEntry> PlacementConditionals;
    std::vector<std::string> RewardedAdConditionals;
    std::vector<std::string> InterstitialConditionals;
};
BOOST_DESCRIBE_STRUCT(ClientCappingConditionalList, (),
                      (PlacementConditionals, RewardedAdConditionals, InterstitialConditionals))

struct ClientCapping {
    using Rule = std::function<bool()>;

    std::map<std::string, Rule> Placements;
    std::map<AdUnitTypes, std::vector<Rule>> Units;

    // Skips unknown rules and logs an error. If a placement has several rules, only the first one counts.
    void Add(const ClientCappingConditionalList& named, const Log& logger);
    bool IsPlacementCapped(AdUnitTypes unit, const std::string& placement) const;
};

}  // namespace brisklane
