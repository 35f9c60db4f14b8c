#pragma once

#include "game/popups/BasePopup.h"
#include "game/rewards/GrantReward.h"
#include "meta_shell/home/StarBoxProgress.h"

namespace brisklane {

// Brings home what a won level has paid: stars into their box, coins and supplies into the top bar, then what the
// running events found. The player owns all of it already.
class StarCollectionNew : public BasePopup {
public:
    // `collected` follows when everything has landed.
    static void Open(std::function<void()> collected);

    void OnOpen(Completion cb, PopupData data) override;
    void OnClose(Completion cb) override;

    WeakRef<SceneObject> starObj, coinObj, supplyObj;
    // What the events found starts here; below each stands its number.
    WeakRef<Image> battlePassObj, questObj;

private:
    Routine Collect(int stars, GrantedReward reward);
    Routine FlyPay(int stars, GrantedReward reward);
    Routine FlyFinds();
    void StarCollected();

    StarBoxProgress shown;
    int landedStars = 0;
};
BOOST_DESCRIBE_STRUCT(StarCollectionNew, (BasePopup), (starObj, coinObj, supplyObj, battlePassObj, questObj))

}  // namespace brisklane
