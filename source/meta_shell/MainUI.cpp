#include "meta_shell/MainUI.h"

#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Toggle.h"
#include "game/MetaIngameDataBridge.h"
#include "game/lives/LivesManager.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "level_screens/LivesRefillPopup.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/TopHudManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(MainUI);

Event<> MainUI::OnStartUpOver;

namespace {

constexpr float foldSeconds = 0.1f;
constexpr float fadeInSeconds = 0.2f;

void Fold(SceneObject& bar, bool away, bool immediate) {
    const float height = away ? 0.0f : 1.0f;
    Tween::StopAll(bar);
    if (immediate)
        bar.SetScale(Vec2{1, height});
    else
        Tween::Scale(bar, {1, height}, foldSeconds, {.unscaled = true});
}

}  // namespace

void MainUI::Initialize() {
    const auto playMusic = [] { MusicBase::Instance()->Play(MusicBase::Instance()->ExternalBg, true); };
    if (MusicBase::Instance())
        playMusic();
    else
        MusicBase::Init(playMusic);
    if (!LivesManager::Instance()) SceneObject::Create("LivesManager").Add<LivesManager>();
    LoadingPanel->SetActive(false);
    ActivateFadeLayer();

    for (std::size_t i = 0; i < bottomBtns.size(); ++i) {
        const auto screen = static_cast<eGameScreens>(i);
        bottomBtns[i]->SetOnSilently(screen == selectedScreen);
        bottomBtns[i]->changed.Add(Ref<Referable>(this), [this, screen](bool on) {
            if (on) Choose(screen);
        });
        if (screen != selectedScreen) screens[i]->SetActive(false);
    }
}

void MainUI::Start() {
    if (!Scenes::IsLoaded("Loading")) Scenes::LoadInBackground("Loading");
    StartRoutine(Arrive());
}

Routine MainUI::Arrive() {
    co_await NextFrame();
    if (!MetaIngameDataBridge.LoadingMetaFromGame) OnStartUpOver();
}

// --- the tabs

BaseScreen* MainUI::ScreenOf(eGameScreens screen) const {
    return screens[static_cast<std::size_t>(screen)]->GetInChildren<BaseScreen>(true);
}

void MainUI::RiderctToScreen(eGameScreens screen, const std::function<void()>& onRidrectAction) {
    bottomBtns[static_cast<std::size_t>(screen)]->SetOn(true);
    if (onRidrectAction) onRidrectAction();
}

void MainUI::Choose(eGameScreens screen) {
    const eGameScreens left = std::exchange(selectedScreen, screen);
    if (BaseScreen* old = ScreenOf(left)) old->OnScreenLeft();
    screens[static_cast<std::size_t>(left)]->SetActive(false);
    screens[static_cast<std::size_t>(screen)]->SetActive(true);
    if (BaseScreen* now = ScreenOf(screen)) now->OnScreenSelected();
}

void MainUI::OnAddLivesBtn() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    LivesRefillPopup::Open();
}

void MainUI::OnAddCoinsBtn() { RiderctToScreen(eGameScreens::SHOP); }

// --- a clear view

void MainUI::ActivateFadeLayer() { fadeLayer->catchesTouches = true; }
void MainUI::DeactivateFadeLayer() { fadeLayer->catchesTouches = false; }

void MainUI::HideTopPanel(bool immediate) {
    if (TopHudManager::Instance()) Fold(TopHudManager::Instance()->Object(), true, immediate);
}
void MainUI::ShowTopPanel(bool immediate) {
    if (TopHudManager::Instance()) Fold(TopHudManager::Instance()->Object(), false, immediate);
}
void MainUI::HideBottomPanel(bool immediate) { Fold(*bottomPanel, true, immediate); }
void MainUI::ShowBottomPanel(bool immediate) { Fold(*bottomPanel, false, immediate); }

void MainUI::HideHomeScreenUI() {
    if (HomeScreen::Instance()) HomeScreen::Instance()->FadeoutCanvas(0);
}
void MainUI::ShowHomeScreenUI() {
    if (HomeScreen::Instance()) HomeScreen::Instance()->FadeinCanvas(fadeInSeconds);
}

}  // namespace brisklane
