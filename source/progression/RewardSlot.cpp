/*
 * Chooses between a single item and a chest by the number of items in a reward; an empty reward
 * shows neither.
 */
#include "progression/RewardSlot.h"

#include "engine/scene/Describe.h"
#include "progression/MergeRewards.h"

namespace brisklane {

DESCRIBE_COMPONENT(RewardSlot);

void RewardSlot::Show(const GenericRewardData& reward, bool isGrandPrize) {
    // Merging even one reward joins entries of the same booster, so 1 and 2 of it become one entry
    // of 3.
    const std::vector<RewardItem> items = RewardItems(MergeRewards({reward}));
    item->Object().SetActive(items.size() == 1);
    chest->SetActive(items.size() > 1);
    if (items.size() != 1) return;
    item->Show(items.front());
    if (isGrandPrize && reward.CoinReward > 0) item->icon->sprite = "events/grand_prize";
}

}  // namespace brisklane
