#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "game/LevelDifficulty.h"
#include "game/config/records/ExtraMovesConfig.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// The possible rewards of a full star box. Each entry of LockedRewardSets is the locked bonus for the same entry of
// RewardSets.
struct StarBoxReward {
    std::vector<GenericRewardData> RewardSets;
    std::vector<GenericRewardData> LockedRewardSets;
};
BOOST_DESCRIBE_STRUCT(StarBoxReward, (), (RewardSets, LockedRewardSets))

struct LevelRewardData {
    LevelDifficulty Difficulty = LevelDifficulty::NONE;
    GenericRewardData Reward;
};
BOOST_DESCRIBE_STRUCT(LevelRewardData, (), (Difficulty, Reward))

// A random booster. The counts are the weights of the boosters.
struct BoosterRewardConfig {
    std::vector<BoostersCountData> BoosterProbabilities;

    // Draws a booster, but skips those that are free at the moment (see InfiniteBoosterManager). Returns ExtraMoves if
    // there is no other.
    BoostType GenerateReward() const;
};
BOOST_DESCRIBE_STRUCT(BoosterRewardConfig, (), (BoosterProbabilities))

struct FreePowerUpConfig {
    int PercentMovesCompleted = 0;
    int StartLevel = 0;
    BoosterRewardConfig PowerupReward;
};
BOOST_DESCRIBE_STRUCT(FreePowerUpConfig, (), (PercentMovesCompleted, StartLevel, PowerupReward))

// Not used yet.
struct AdBoosterConfig {
    int NumBoosterAdInDay = 0;
    bool AllBoostersZero = false;
    std::vector<BoosterRewardConfig> BoosterRewardsList;
    FreePowerUpConfig FreePowerupData;
};
BOOST_DESCRIBE_STRUCT(AdBoosterConfig, (), (NumBoosterAdInDay, AllBoostersZero, BoosterRewardsList, FreePowerupData))

struct RewardsData {
    int FbLoginRewardCoins = 0;
    int GoogleLoginRewardCoins = 0;
    int AppleLoginRewardCoins = 0;
    int StarBoxStarCount = 0;
    int TopTAdWatchFreeCoins = 0;  // "TopT": in top-tier countries
    int TopTAdWatchFreeCoinsCap = 0;
    int AdWatchFreeCoins = 0;
    int AdWatchFreeCoinsCap = 0;
    int TopTFreeBoosterCap = 0;
    int FreeBoosterCap = 0;
    StarBoxReward StarGiftBoxRewards;
    std::vector<LevelRewardData> LevelEndRewards;
    brisklane::ExtraMovesConfig ExtraMovesConfig;
    brisklane::AdBoosterConfig AdBoosterConfig;
    int RewardedRateAppCoins = 0;
    std::vector<GenericRewardData> DailyLoginReward;
    BoosterRewardConfig FreePreBoosterConfig;
};
BOOST_DESCRIBE_STRUCT(RewardsData, (),
                      (FbLoginRewardCoins, GoogleLoginRewardCoins, AppleLoginRewardCoins, StarBoxStarCount,
                       TopTAdWatchFreeCoins, TopTAdWatchFreeCoinsCap, AdWatchFreeCoins, AdWatchFreeCoinsCap,
                       TopTFreeBoosterCap, FreeBoosterCap, StarGiftBoxRewards, LevelEndRewards, ExtraMovesConfig,
                       AdBoosterConfig, RewardedRateAppCoins, DailyLoginReward, FreePreBoosterConfig))

// Returns the loaded document, as Miscellaneous() does.
const RewardsData& Rewards();

}  // namespace brisklane
