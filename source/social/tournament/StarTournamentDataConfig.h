/*
 * Holds the settings of the star tournament, which other code reads through one shared object.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "game/config/OwnDocument.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

struct StarTournamentDataConfig {
    // Inclusive: a player at exactly this level can take part.
    int UnlockLevel = 0;
    int PoolSize = 0;
    std::vector<GenericRewardData> Rewards;  // by final rank
};
BOOST_DESCRIBE_STRUCT(StarTournamentDataConfig, (), (UnlockLevel, PoolSize, Rewards))

extern OwnDocument<StarTournamentDataConfig> starTournamentConfig;

}  // namespace brisklane
