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

// The root of the home scene: brings up what it needs, changes between the screens of the tabs, and clears the view.
class MainUI : public SceneInstance<MainUI, Duplicate::LeavesAlone> {
public:
    // The home scene stands, entered from the start-up and not from a level.
    static Event<> OnStartUpOver;

    // Chooses the tab; `onRidrectAction` follows inside the call, with the screen shown.
    void RiderctToScreen(eGameScreens screen, const std::function<void()>& onRidrectAction = {});
    eGameScreens SelectedScreen() const { return selectedScreen; }

    // How far what stands behind the screens has moved aside with them.
    float CamXValue() const { return camXValue; }
    // Counts on the team's tab what waits there.
    void UpdateClanNotificationIndicator();
    void ShowSocialConnectReward();
    void OnAddLivesBtn();
    void OnAddCoinsBtn();

    // While the fade layer is active, no touch reaches the screen: something is built or told, or the player arrives.
    void ActivateFadeLayer();
    void DeactivateFadeLayer();

    // The bars fold away and back, at once or in a moment.
    void HideTopPanel(bool immediate = false);
    void ShowTopPanel(bool immediate = false);
    void HideBottomPanel(bool immediate = false);
    void ShowBottomPanel(bool immediate = false);
    void HideHomeScreenUI();
    void ShowHomeScreenUI();

    WeakRef<Image> fadeLayer;
    WeakRef<SceneObject> LoadingPanel;
    WeakRef<SceneObject> bottomPanel;
    WeakRef<SceneObject> clanCountIndicator;
    // Both in the order of eGameScreens.
    std::vector<WeakRef<Toggle>> bottomBtns;
    std::vector<WeakRef<SceneObject>> screens;

    void Start() override;
    void Update() override;

private:
    void Initialize() override;
    void Choose(eGameScreens screen);
    void SlideOut(eGameScreens screen, float side);
    void SlideIn(eGameScreens screen, float side);
    BaseScreen* ScreenOf(eGameScreens screen) const;
    float TabPlace(eGameScreens screen) const;
    Routine Arrive(bool isLaunch);
    void FetchTeam();

    eGameScreens selectedScreen = eGameScreens::HOME;
    std::optional<AwayFromHub> elsewhere, covered;
    float camXValue = 0;
};
BOOST_DESCRIBE_STRUCT(MainUI, (Component),
                      (fadeLayer, LoadingPanel, bottomPanel, clanCountIndicator, bottomBtns, screens))

}  // namespace brisklane
