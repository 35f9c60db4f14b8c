#pragma once

#include <vector>

#include "game/rewards/OwedRewards.h"

namespace brisklane {

// Several rewards as one: amounts of the same kind are added up, in the order in which the kinds first appear. Tiers
// and milestones give no supplies.
GenericRewardData MergeRewards(const std::vector<GenericRewardData>& rewards);
OwedReward MergeEarned(std::string name, std::vector<EarnedReward> earned);

// Reports a reward that the player has been given: afterwards, as reports tell the balance that it leaves.
void ReportPaid(const OwedReward& reward);

}  // namespace brisklane
