#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "game/config/OwnDocument.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

struct StreetSaleData {
    int Tier = 0;
    bool Repeat = false;               // after the last tier, the row continues with the first one that repeats
    std::string SaleProductIDAndroid;  // "None" for a free tier
    std::string SaleProductIDIos;
    GenericRewardData Reward;
};
BOOST_DESCRIBE_STRUCT(StreetSaleData, (), (Tier, Repeat, SaleProductIDAndroid, SaleProductIDIos, Reward))

struct StreetSale {
    std::string TargetType;  // "spender" or "non_spender", optionally with the prefix "toptier_"
    std::vector<StreetSaleData> Data;
};
BOOST_DESCRIBE_STRUCT(StreetSale, (), (TargetType, Data))

struct StreetSaleConfigData {
    int UnlockLevel = 0;
    std::string StartDay;  // weekdays on the Pacific clock
    std::string EndDay;
    int CoolDownDuration = 0;  // seconds
    std::vector<brisklane::StreetSale> StreetSale;
};
BOOST_DESCRIBE_STRUCT(StreetSaleConfigData, (), (UnlockLevel, StartDay, EndDay, CoolDownDuration, StreetSale))

extern OwnDocument<StreetSaleConfigData> streetSaleConfig;

}  // namespace brisklane
