#pragma once

#include "game/popups/BasePopup.h"
#include "game/rewards/GrantReward.h"
#include "meta_shell/home/StarBoxProgress.h"

namespace brisklane {

// Shows how the rewards of a won level fly to their places: stars to their box, coins and supplies to the top bar, and
// then the items for events. The player already owns all of them.
class StarCollectionNew : public BasePopup {
public:
    static void Open(std::function<void()> collected);

    void OnOpen(Completion cb, PopupData data) override;
    void OnClose(Completion cb) override;

    WeakRef<SceneObject> starObj, coinObj, supplyObj;
    // The items for events start here. Each object has a label with their number.
    WeakRef<Image> battlePassObj, questObj;

private:
    Routine Collect(int stars, GrantedReward reward);
    Routine FlyRewards(int stars, GrantedReward reward);
    Routine FlyEventItems();
    void StarCollected();

    StarBoxProgress shown;
    int landedStars = 0;
};
BOOST_DESCRIBE_STRUCT(StarCollectionNew, (BasePopup), (starObj, coinObj, supplyObj, battlePassObj, questObj))

}  // namespace brisklane
