#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "game/BoostType.h"

namespace brisklane {

struct ExtraMoveBooster {
    BoostType Booster = BoostType::ExtraMoves;
    int Count = 0;
};
BOOST_DESCRIBE_STRUCT(ExtraMoveBooster, (), (Booster, Count))

// An offer to continue a level when the moves run out, for coins or for watching ads.
struct ContinueConfigNew {
    int ExtraMovesWithCoins = 0;
    int ExtraSecWithCoins = 0;
    int CoinsCost = 0;
    std::vector<ExtraMoveBooster> BoostersWithCoins;
    int ExtraMovesWithAds = 0;
    int ExtraSecWithAds = 0;
    int AdCount = 0;
    std::vector<ExtraMoveBooster> BoostersWithAds;
};
BOOST_DESCRIBE_STRUCT(ContinueConfigNew, (),
                      (ExtraMovesWithCoins, ExtraSecWithCoins, CoinsCost, BoostersWithCoins, ExtraMovesWithAds,
                       ExtraSecWithAds, AdCount, BoostersWithAds))

// The chance that the offer for ads is shown, in percent for each range of `LevelRange` levels.
struct ExtraMoveProbability {
    int LevelRange = 0;
    std::vector<int> ProbabiltyPerRange;

    bool IsProbabiltyTrue(int currLevel) const;
};
BOOST_DESCRIBE_STRUCT(ExtraMoveProbability, (), (LevelRange, ProbabiltyPerRange))

struct ExtraMoveMultiplierConfig {
    int MinimumConsecutiveLoseCount = 0;
    int MaximumExtraMoveCount = 0;
};
BOOST_DESCRIBE_STRUCT(ExtraMoveMultiplierConfig, (), (MinimumConsecutiveLoseCount, MaximumExtraMoveCount))

struct ExtraMovesConfig {
    std::vector<ContinueConfigNew> ContinueConfigList;  // one per offer in a level; the last repeats
    ExtraMoveProbability ProbabilityConfig;
    ExtraMoveProbability ProbabilityConfigSpender;
    ExtraMoveMultiplierConfig MultiplierConfig;
};
BOOST_DESCRIBE_STRUCT(ExtraMovesConfig, (),
                      (ContinueConfigList, ProbabilityConfig, ProbabilityConfigSpender, MultiplierConfig))

}  // namespace brisklane
