#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/SceneSingleton.h"
#include "game/popups/PopupManager.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

using namespace engine;

// The root of the home scene. It creates what the scene needs, switches between the screens of the tabs, and hides the
// controls for a free view.
class MainUI : public SceneInstance<MainUI, Duplicate::DestroyNewComponent> {
public:
    // Called when the home scene is ready after the start of the game, but not after a level.
    static Event<> OnStartUpOver;

    // Switches to a tab. Then calls `onRidrectAction`, before it returns.
    void RiderctToScreen(eGameScreens screen, const std::function<void()>& onRidrectAction = {});
    eGameScreens SelectedScreen() const { return selectedScreen; }

    // How far the scenery has moved sideways with the screens.
    float CamXValue() const { return camXValue; }
    void UpdateClanNotificationIndicator();
    void ShowSocialConnectReward();
    void OnAddLivesBtn();
    void OnAddCoinsBtn();

    // While the fade layer is active, it blocks all touches: when something is being built, during dialogues, and when
    // the player arrives.
    void ActivateFadeLayer();
    void DeactivateFadeLayer();

    void HideTopPanel(bool immediate = false);
    void ShowTopPanel(bool immediate = false);
    void HideBottomPanel(bool immediate = false);
    void ShowBottomPanel(bool immediate = false);

    WeakRef<Image> fadeLayer;
    WeakRef<SceneObject> LoadingPanel;
    WeakRef<SceneObject> bottomPanel;
    WeakRef<SceneObject> clanCountIndicator;
    // Both lists are in the order of `eGameScreens`.
    std::vector<WeakRef<Toggle>> bottomBtns;
    std::vector<WeakRef<SceneObject>> screens;

    void Start() override;
    void Update() override;
    void AppPaused(bool paused) override;

private:
    void Initialize() override;
    void SelectScreen(eGameScreens screen);
    void SlideOut(eGameScreens screen, float side);
    void SlideIn(eGameScreens screen, float side);
    BaseScreen* ScreenOf(eGameScreens screen) const;
    float TabPosition(eGameScreens screen) const;
    Routine Arrive(bool isLaunch);
    void FetchTeam();

    eGameScreens selectedScreen = eGameScreens::HOME;
    std::optional<AwayFromHub> elsewhere, covered;
    float camXValue = 0;
};
BOOST_DESCRIBE_STRUCT(MainUI, (Component),
                      (fadeLayer, LoadingPanel, bottomPanel, clanCountIndicator, bottomBtns, screens))

}  // namespace brisklane
