#include "progression/RewardSlot.h"

#include "engine/scene/Describe.h"
#include "progression/MergeRewards.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(RewardSlot);

void RewardSlot::Show(const GenericRewardData& reward) {
    const std::vector<RewardItem> items = RewardItems(MergeRewards({reward}));
    item->Object().SetActive(items.size() == 1);
    chest->SetActive(items.size() > 1);
    if (items.size() == 1) item->Show(items.front());
}

}  // namespace brisklane
