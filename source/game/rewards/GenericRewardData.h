#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <vector>

#include "game/BoostType.h"

namespace brisklane {

// The parts of a reward, in the order in which they are granted and shown.
BOOST_DEFINE_ENUM_CLASS(RewardKind, Coins, InfiniteLives, InfiniteBoosters, Boosters, Supplies)

struct BoostersCountData {
    BoostType BoosterType = BoostType::ExtraMoves;
    int Count = 0;
};
BOOST_DESCRIBE_STRUCT(BoostersCountData, (), (BoosterType, Count))

struct InfiniteBoostersData {
    BoostType BoosterType = BoostType::ExtraMoves;
    int Duration = 0;  // seconds
};
BOOST_DESCRIBE_STRUCT(InfiniteBoostersData, (), (BoosterType, Duration))

struct GenericRewardData {
    int CoinReward = 0;
    std::vector<BoostersCountData> Boosters;
    std::vector<InfiniteBoostersData> InfiniteBoosters;
    int SuppliesReward = 0;
    int InfiniteLivesDuration = 0;  // seconds

    // Returns the number of entries on reward screens. Supplies don't count.
    int GetRewardCount() const;
};
BOOST_DESCRIBE_STRUCT(GenericRewardData, (),
                      (CoinReward, Boosters, InfiniteBoosters, SuppliesReward, InfiniteLivesDuration))

}  // namespace brisklane
