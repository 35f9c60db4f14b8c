#pragma once

#include "game/rewards/RewardRow.h"
#include "game/rewards/RewardTooltipPanel.h"

namespace brisklane {

// A reward in a list: the thing itself, or a closed chest for several, whose content the tooltip tells.
class RewardSlot : public engine::Component {
public:
    engine::WeakRef<RewardRow> item;
    engine::WeakRef<engine::SceneObject> chest;

    // Coins that are the grand prize have a picture of their own.
    void Show(const GenericRewardData& reward, bool isGrandPrize = false);
    bool IsChest() const { return chest->IsActiveSelf(); }
};
BOOST_DESCRIBE_STRUCT(RewardSlot, (engine::Component), (item, chest))

// Shows a tooltip with a reward or a text beside an object, on the side with more room.
template <class Content>
void ShowTooltip(RewardTooltipPanel& tooltip, const engine::SceneObject& beside, const Content& content) {
    const engine::SceneObject& screen = *tooltip.Object().Parent();
    const float place = screen.ToLocal(beside.WorldRect().Center()).y;
    const float distance = (beside.LocalRect().size.y + tooltip.Object().LocalRect().size.y) / 2;
    tooltip.Object().SetPosition({0, place > screen.LocalRect().Center().y ? place - distance : place + distance});
    tooltip.Show(content);
}

}  // namespace brisklane
