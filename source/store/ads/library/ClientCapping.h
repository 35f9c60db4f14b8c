// The game's own rules that keep adverts away, asked before the networks' ones. One that the configuration may name
// joins in its own source file:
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
    virtual bool IsPlacementCapped() = 0;  // whether it holds adverts back now
};

struct PlacementConditionalEntry {
    std::string PlacementName;
    std::string Conditional;
};
BOOST_DESCRIBE_STRUCT(PlacementConditionalEntry, (), (PlacementName, Conditional))

// Rules by the full names of their types: "brisklane::NoneAtNight".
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

    // A rule that no type has the name of is left out, with a log line. Of several rules for a placement the first one
    // counts.
    void Add(const ClientCappingConditionalList& named, const Log& logger);
    bool IsPlacementCapped(AdUnitTypes unit, const std::string& placement) const;
};

}  // namespace brisklane
