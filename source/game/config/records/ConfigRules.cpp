// The rules that documents carry with their numbers.
#include <algorithm>
#include <numeric>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/boosters/InfiniteBoosterManager.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/RewardsData.h"

namespace brisklane {

using engine::Random;

bool MiscellaneousData::IsTopTierCountry(std::string_view country) const {
    return std::ranges::find(AdsConfig.TopTierCountries, country) != AdsConfig.TopTierCountries.end();
}

BoostType BoosterRewardConfig::GenerateReward() const {
    std::vector<BoostersCountData> kept;
    std::ranges::copy_if(BoosterProbabilities, std::back_inserter(kept), [&](const BoostersCountData& entry) {
        return !InfiniteBoosterManager::IsActive(entry.BoosterType);
    });
    engine::LogInfo("{} {}", kept.size(), BoosterProbabilities.size());

    const int total = std::accumulate(kept.begin(), kept.end(), 0,
                                      [](int sum, const BoostersCountData& entry) { return sum + entry.Count; });
    const int drawn = Random::Rules().Range(0, total);
    int sum = 0;
    for (const BoostersCountData& entry : kept) {
        sum += entry.Count;
        if (entry.Count > 0 && sum >= drawn) return entry.BoosterType;
    }
    return BoostType::ExtraMoves;
}

bool ExtraMoveProbability::IsProbabiltyTrue(int currLevel) const {
    if (ProbabiltyPerRange.empty()) return false;
    const int last = static_cast<int>(ProbabiltyPerRange.size()) - 1;
    const int range = LevelRange > 0 ? std::clamp(currLevel / LevelRange, 0, last) : 0;
    const int percent = ProbabiltyPerRange[range];
    return percent > 0 && percent >= Random::Rules().Range(1, 101);
}

}  // namespace brisklane
