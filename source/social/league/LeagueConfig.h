#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "game/config/OwnDocument.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// A range of level numbers, both ends included.
struct LeagueLevelPoolConfig {
    int start = 0;
    int end = 0;
};
BOOST_DESCRIBE_STRUCT(LeagueLevelPoolConfig, (), (start, end))

struct LeagueConfig {
    int PoolSize = 0;
    std::vector<GenericRewardData> Rewards;  // by final rank
    LeagueLevelPoolConfig VeryEasyLevels;
    LeagueLevelPoolConfig EasyLevels;
    LeagueLevelPoolConfig MediumLevels;
    LeagueLevelPoolConfig HardLevels;
    LeagueLevelPoolConfig VeryHardLevels;
    std::vector<std::vector<int>> FirstSet;  // patterns of difficulties from 0 (very easy) to 4 (very hard)
    std::vector<std::vector<int>> SecondSet;
};
BOOST_DESCRIBE_STRUCT(LeagueConfig, (),
                      (PoolSize, Rewards, VeryEasyLevels, EasyLevels, MediumLevels, HardLevels, VeryHardLevels,
                       FirstSet, SecondSet))

extern OwnDocument<LeagueConfig> leagueConfig;

}  // namespace brisklane
