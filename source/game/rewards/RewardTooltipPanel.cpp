#include "game/rewards/RewardTooltipPanel.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/scene/Describe.h"
#include "game/rewards/RewardRow.h"

namespace brisklane {

DESCRIBE_COMPONENT(RewardTooltipPanel);

namespace {
constexpr float fitting = 5;  // more rewards than this are scaled down
}

void RewardTooltipPanel::Show(const GenericRewardData& rewards) {
    while (rewardParent->ChildCount() > 0) rewardParent->Child(0).Destroy();
    for (const RewardItem& item : RewardItems(rewards))
        if (item.IsPrize()) row.Create(rewardParent.Get())->Need<RewardRow>().Show(item);
    rewardParent->SetScale(std::min(1.f, fitting / static_cast<float>(rewardParent->ChildCount())));
    Appear(true);
}

void RewardTooltipPanel::Show(const std::string& message) {
    messageText->text = message;
    Appear(false);
}

void RewardTooltipPanel::Appear(bool withRewards) {
    messageText->Object().SetActive(!withRewards);
    rewardParent->SetActive(withRewards);
    Object().SetActive(true);
}

// The tap that opened the panel doesn't close it, because it ended in the frame before the first update.
void RewardTooltipPanel::Update() {
    if (Input::PointerReleased()) Close();
}

}  // namespace brisklane
