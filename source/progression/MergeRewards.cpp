/*
 * Adds rewards up into one, and keeps the single ones for the reports. `MergeRewards` sums prize
 * currencies and the time of infinite lives as plain numbers, and boosters by type. `MergeEarned`
 * stores this sum next to the rewards it came from, which `ReportPaid` later goes through one by
 * one.
 */
#include "progression/MergeRewards.h"

#include <algorithm>
#include <limits>

#include "analytics/CustomAnalyticsEvent.h"
#include "game/rewards/Currencies.h"

namespace brisklane {
namespace {

// If the sum is too large, uses the largest possible number.
void Add(int& sum, int amount) {
    // Amounts of zero or less are skipped, so a sum never shrinks. On overflow the builtin has
    // already stored the wrapped result, which is why it is replaced: 2147483000 + 1000 becomes
    // 2147483647.
    if (amount > 0 && __builtin_add_overflow(sum, amount, &sum)) sum = std::numeric_limits<int>::max();
}

template <class Entry>
void Merge(std::vector<Entry>& into, const std::vector<Entry>& from, int Entry::*amount) {
    for (const Entry& entry : from) {
        const auto same = std::ranges::find(into, entry.BoosterType, &Entry::BoosterType);
        if (same == into.end())
            into.push_back(entry);
        else
            Add((*same).*amount, entry.*amount);
    }
}

}  // namespace

GenericRewardData MergeRewards(const std::vector<GenericRewardData>& rewards) {
    GenericRewardData sum;
    for (const GenericRewardData& reward : rewards) {
        for (const Currency& currency : Currencies())
            if (currency.IsPrize) Add(sum.*currency.Given, reward.*currency.Given);
        Add(sum.InfiniteLivesDuration, reward.InfiniteLivesDuration);
        Merge(sum.Boosters, reward.Boosters, &BoostersCountData::Count);
        Merge(sum.InfiniteBoosters, reward.InfiniteBoosters, &InfiniteBoostersData::Duration);
    }
    return sum;
}

UndeliveredReward MergeEarned(std::string name, std::vector<EarnedReward> earned) {
    std::vector<GenericRewardData> rewards;
    for (const EarnedReward& one : earned) rewards.push_back(one.Reward);
    return {std::move(name), MergeRewards(rewards), std::move(earned)};
}

void ReportPaid(const UndeliveredReward& reward) {
    // Each reward is reported with its own source, which the merged sum doesn't have.
    for (const EarnedReward& one : reward.Earned) CustomAnalyticsEvent::LogFreeItemAnalytics(one.Reward, one.Source, 0);
}

}  // namespace brisklane
