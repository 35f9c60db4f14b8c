#pragma once

#include <vector>

#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// Several rewards as one: amounts of the same kind are added up, in the order in which the kinds first appear. Tiers
// and milestones give no supplies.
GenericRewardData MergeRewards(const std::vector<GenericRewardData>& rewards);

}  // namespace brisklane
