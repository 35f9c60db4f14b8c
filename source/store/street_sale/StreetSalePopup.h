#pragma once

#include <vector>

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

class RewardTooltipPanel;
class StreetSalePanel;

// The row of tiers in the street sale. A tier that has been taken disappears, and the others move up.
class StreetSalePopup : public BasePopup {
public:
    static void Open();

    void InitData() override;
    void CloseAsOutdated() override;
    void ShowToolTip(const SceneObject& panel, const GenericRewardData& reward);
    // Removes the first tier.
    void DeleteItem();

    Template streetSalePanelPrefab;
    std::vector<WeakRef<SceneObject>> nodes;  // the positions of the tiers, in order
    WeakRef<SceneObject> itemsParent;
    WeakRef<RewardTooltipPanel> viewTooltip;

private:
    StreetSalePanel& Add(std::size_t place);
    Routine DeleteItemCor();

    std::vector<WeakRef<StreetSalePanel>> salePanels;
};
BOOST_DESCRIBE_STRUCT(StreetSalePopup, (BasePopup), (streetSalePanelPrefab, nodes, itemsParent, viewTooltip))

}  // namespace brisklane
