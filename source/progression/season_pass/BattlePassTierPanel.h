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
    engine::Ref<engine::SceneObject> starObj;  // in place of the first tier's number
    engine::Ref<BattlePassSlot> freeSlot, premiumSlot;

    void Show(BattlePassPopup& popup, int tier, int currentTier);
    // The same while the player looks on: the ground changes before their eyes.
    void Change(int currentTier);
    void TierNodeDelegate();

private:
    engine::Ref<BattlePassPopup> screen;
    int tier = 0;
};
BOOST_DESCRIBE_STRUCT(BattlePassTierPanel, (engine::Component),
                      (looks, countText, starObj, freeSlot, premiumSlot, TierNodeDelegate))

}  // namespace brisklane
