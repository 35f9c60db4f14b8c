/*
 * Declares the component that a level calls when it needs a screen around it, with links to the
 * objects that it shows.
 */
#pragma once

#include "level_screens/LevelInterface.h"

namespace brisklane {

class BoostInfo;
class BoostShop;

// Replaces some of the screens around a level while it is a playtest.
class PlaytestScreens : public LevelInterface {
public:
    void OfferContinue() override;
    void OfferRetry() override;
    void SellBooster(BoostType kind, bool byPlus) override;
    void ShowLevelReward() override;
    void ShowRate(int levelsPlayed) override;
    void SellGems();

    // Wake passes this on to the LevelManager, if there is one.
    WeakRef<SceneObject> playScreen;
    WeakRef<SceneObject> preFailed;
    WeakRef<SceneObject> menuComplete;
    WeakRef<BoostShop> toolShop;
    // PreBoost::OnInfo looks for it through its parents, so the booster buttons must be below this
    // object.
    WeakRef<BoostInfo> boostInfo;

    void Wake() override;
};
BOOST_DESCRIBE_STRUCT(PlaytestScreens, (LevelInterface),
                      (playScreen, preFailed, menuComplete, toolShop, boostInfo, SellGems))

}  // namespace brisklane
