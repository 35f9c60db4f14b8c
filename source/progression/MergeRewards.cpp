#include "progression/MergeRewards.h"

#include <algorithm>

namespace brisklane {
namespace {

template <class Entry>
void Merge(std::vector<Entry>& into, const std::vector<Entry>& from, int Entry::*amount) {
    for (const Entry& entry : from) {
        const auto same = std::ranges::find(into, entry.BoosterType, &Entry::BoosterType);
        if (same == into.end())
            into.push_back(entry);
        else
            (*same).*amount += entry.*amount;
    }
}

}  // namespace

GenericRewardData MergeRewards(const std::vector<GenericRewardData>& rewards) {
    GenericRewardData sum;
    for (const GenericRewardData& reward : rewards) {
        sum.CoinReward += std::max(0, reward.CoinReward);
        sum.InfiniteLivesDuration += std::max(0, reward.InfiniteLivesDuration);
        Merge(sum.Boosters, reward.Boosters, &BoostersCountData::Count);
        Merge(sum.InfiniteBoosters, reward.InfiniteBoosters, &InfiniteBoostersData::Duration);
    }
    return sum;
}

}  // namespace brisklane
