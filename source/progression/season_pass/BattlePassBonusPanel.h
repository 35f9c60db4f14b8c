#pragma once

#include "engine/scene/SceneObject.h"

namespace brisklane {

class BattlePassPopup;
class CollectBar;
class StepLooks;

// The piggy bank after the last tier.
class BattlePassBonusPanel : public engine::Component {
public:
    engine::WeakRef<StepLooks> looks;
    engine::WeakRef<engine::SceneObject> premiumLock, claimBtn;
    engine::WeakRef<CollectBar> barObj;  // coins
    engine::WeakRef<engine::Label> infoText;
    engine::WeakRef<engine::ClipPlayer> piggy;

    // If `coinsCame` is true, animates the coins of the last full bar.
    void Show(BattlePassPopup& popup, bool coinsCame);
    void ClaimDelegate();
    void InfoDelegate();
    void PremiumPanelDelegate();

private:
    enum class State { Closed, Filling, Full, Payable };
    static State CurrentState();
    engine::Routine DropCoins(int balance);

    engine::WeakRef<BattlePassPopup> screen;
};
BOOST_DESCRIBE_STRUCT(BattlePassBonusPanel, (engine::Component),
                      (looks, premiumLock, claimBtn, barObj, infoText, piggy, ClaimDelegate, InfoDelegate,
                       PremiumPanelDelegate))

}  // namespace brisklane
