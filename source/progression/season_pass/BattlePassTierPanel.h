#pragma once

#include "engine/draw/Label.h"
#include "progression/StepLooks.h"
#include "progression/season_pass/BattlePassSlot.h"

namespace brisklane {

// A tier in the ladder of the season pass.
class BattlePassTierPanel : public engine::Component {
public:
    engine::Ref<StepLooks> looks;
    engine::Ref<engine::Label> countText;
    engine::Ref<engine::SceneObject> starObj;  // in place of the number of the first
    engine::Ref<BattlePassSlot> freeSlot, premiumSlot;

    void Show(BattlePassPopup& popup, int tier, int currentTier);
    // While the screen is seen.
    void Change(int currentTier);
    void TierNodeDelegate();

private:
    engine::Ref<BattlePassPopup> screen;
    int tier = 0;
};
BOOST_DESCRIBE_STRUCT(BattlePassTierPanel, (engine::Component),
                      (looks, countText, starObj, freeSlot, premiumSlot, TierNodeDelegate))

}  // namespace brisklane
