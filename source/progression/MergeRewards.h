#pragma once

#include <vector>

#include "game/rewards/UndeliveredRewards.h"

namespace brisklane {

// Adds up several rewards, in the order in which each kind first appears. Ignores supplies, which tiers and milestones
// don't give.
GenericRewardData MergeRewards(const std::vector<GenericRewardData>& rewards);
UndeliveredReward MergeEarned(std::string name, std::vector<EarnedReward> earned);

// Reports a reward to analytics. Call this after giving it to the player, because reports contain the new balance.
void ReportPaid(const UndeliveredReward& reward);

}  // namespace brisklane
