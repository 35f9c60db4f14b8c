/*
 * Declares the component that implements LevelScreens for the scene of a level, so that the board
 * can ask for a screen without knowing its class.
 */
#pragma once

#include "board/interfaces/LevelScreens.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

class BoostShopNew;
class LevelRewardPopup;

// Opens the screens around the board when the level needs them.
class LevelInterface : public Component, public LevelScreens {
public:
    bool IsPopupOpenedOrOpening() override;
    void ShowPauseMenu() override;
    void ShowHelp(const std::string& prefabName) override;
    void OfferContinue() override;
    void OfferRetry() override;
    void SellBooster(BoostType kind, bool byPlus) override;
    void ShowLevelReward() override;

    void OnPauseButton();

    // Wake hands this to the LevelManager if there is one by then.
    WeakRef<SceneObject> pauseButton;
    WeakRef<SceneObject> menuPause;
    // Stays in the scene and is activated by ShowLevelReward before its rewards are set.
    WeakRef<LevelRewardPopup> levelReward;
    WeakRef<BoostShopNew> boostShop;

    void Wake() override;
};
BOOST_DESCRIBE_STRUCT(LevelInterface, (Component), (pauseButton, menuPause, levelReward, boostShop, OnPauseButton))

}  // namespace brisklane
