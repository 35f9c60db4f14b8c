#pragma once

#include <vector>

#include "game/rewards/OwedRewards.h"

namespace brisklane {

// Several rewards as one: amounts of the same kind are added up, in the order in which the kinds first appear. Tiers
// and milestones give no supplies.
GenericRewardData MergeRewards(const std::vector<GenericRewardData>& rewards);
OwedReward MergeEarned(std::string name, std::vector<EarnedReward> earned);

// Once the player has it: reports tell the balance that it leaves.
void ReportPaid(const OwedReward& reward);

}  // namespace brisklane
