#pragma once

#include "game/rewards/RewardRow.h"
#include "game/rewards/RewardTooltipPanel.h"

namespace brisklane {

// A reward in a list: a single item, or a closed chest if there are several. A tooltip shows what the chest contains.
class RewardSlot : public engine::Component {
public:
    engine::WeakRef<RewardRow> item;
    engine::WeakRef<engine::SceneObject> chest;

    // As a grand prize, coins have their own image.
    void Show(const GenericRewardData& reward, bool isGrandPrize = false);
    bool IsChest() const { return chest->IsActiveSelf(); }
};
BOOST_DESCRIBE_STRUCT(RewardSlot, (engine::Component), (item, chest))

// Shows a reward or a text in a tooltip above or below an object, on the side with more room.
template <class Content>
void ShowTooltip(RewardTooltipPanel& tooltip, const engine::SceneObject& beside, const Content& content) {
    const engine::SceneObject& screen = *tooltip.Object().Parent();
    const float place = screen.ToLocal(beside.WorldRect().Center()).y;
    const float distance = (beside.LocalRect().size.y + tooltip.Object().LocalRect().size.y) / 2;
    tooltip.Object().SetPosition({0, place > screen.LocalRect().Center().y ? place - distance : place + distance});
    tooltip.Show(content);
}

}  // namespace brisklane
