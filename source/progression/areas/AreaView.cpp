/*
 * Switches the home screen between the hub and a free view of the area. `isFullScreen` records the
 * state, so that repeated calls don't start the animations again. A visit to a completed area
 * enters the free view at once and shows the home button. That button or the back key then loads
 * the home mural, brings back the hub, ends the visit and lets `AreaStory` go on.
 */
#include "progression/areas/AreaView.h"

#include "engine/draw/Canvas.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "game/interfaces/LiveEvents.h"
#include "game/sound/SoundBase.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/MainUI.h"
#include "progression/areas/AreaStory.h"
#include "progression/areas/MuralManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(AreaView);

namespace {

constexpr float zoomSeconds = 0.2f;
constexpr float zoomedOut = 3;  // at this scale, the hub's parts are off the screen

void ZoomHub(float scale, float seconds, Ease ease) {
    if (!HomeScreen::Instance()) return;
    SceneObject& hub = HomeScreen::Instance()->content->Object();
    // Otherwise, a zoom that is still running would work against the new one when the mode changes
    // again within 0.2 s.
    Tween::StopAll(hub);
    Tween::Scale(hub, {scale, scale}, seconds, {.ease = ease});
}

}  // namespace

void AreaView::Initialize() { backToHomeBtn->SetActive(false); }

void AreaView::ShowFullScreenMode(bool immediate) {
    if (!MainUI::Instance()) return;
    // Do this again even if the buttons are already hidden, because the player's arrival deactivates the layer.
    MainUI::Instance()->ActivateFadeLayer();
    if (std::exchange(isFullScreen, true)) return;
    const float seconds = immediate ? 0 : zoomSeconds;
    ZoomHub(zoomedOut, seconds, Ease::InQuad);
    if (HomeScreen::Instance()) HomeScreen::Instance()->FadeoutCanvas(seconds);
    MainUI::Instance()->HideBottomPanel(immediate);
    MainUI::Instance()->HideTopPanel(immediate);
}

void AreaView::HideFullScreenMode() {
    // Callers needn't know whether the hub is hidden, since this does nothing if it isn't.
    if (!isFullScreen || !MainUI::Instance()) return;
    isFullScreen = false;
    MainUI::Instance()->DeactivateFadeLayer();
    ZoomHub(1, zoomSeconds, Ease::OutCubic);
    if (HomeScreen::Instance()) HomeScreen::Instance()->FadeinCanvas(zoomSeconds);
    MainUI::Instance()->ShowBottomPanel();
    MainUI::Instance()->ShowTopPanel();
}

void AreaView::LoadCompletedWorld() {
    ShowFullScreenMode(true);
    // `ShowFullScreenMode` has just activated this layer, but a visit goes without it.
    MainUI::Instance()->DeactivateFadeLayer();
    backToHomeBtn->SetActive(true);
    visit.emplace();
}

void AreaView::Update() {
    // The button is active only during a visit, so the back key isn't claimed at other times.
    if (backToHomeBtn->IsActiveSelf() && PopupManager::ClaimBackKey()) BackToHomeDelegate();
}

void AreaView::BackToHomeDelegate() {
    SoundBase::PlayOneShot(&SoundBase::click);
    MainUI::Instance()->LoadingPanel->SetActive(true);
    // Also stops `Update` from reacting to the back key, which would start a second return during
    // loading.
    backToHomeBtn->SetActive(false);
    StartRoutine(LoadCurrentWorld());
}

Routine AreaView::LoadCurrentWorld() {
    // Shared with the callback, which may outlive this routine.
    const auto isThere = std::make_shared<bool>(false);
    MuralManager::Instance()->LoadHomeMural([isThere] { *isThere = true; });
    // This wait also ends if loading fails, because `MuralManager` calls the callback in that case
    // too.
    AWAIT(Until([isThere] { return *isThere; }));
    MainUI::Instance()->LoadingPanel->SetActive(false);
    co_await Seconds(0.1);
    HideFullScreenMode();
    MainUI::Instance()->RiderctToScreen(eGameScreens::HOME);
    visit.reset();
    if (AreaStory::Instance()) AreaStory::Instance()->InitPreSpeechAndTask(0.2f);
}

}  // namespace brisklane
