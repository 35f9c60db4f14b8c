/*
 * Animates the progress bar during the start-up, and plays the overlay out and unloads it once
 * MainUI announces the end.
 */
#include "startup/SplashBase.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/draw/Image.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "meta_shell/MainUI.h"

namespace brisklane {

DESCRIBE_COMPONENT(SplashBase);

constexpr float barPerSecond = 3;
constexpr const char* exitClip = "SplashBaseOut";

void SplashBase::Initialize() {
    loadingPanel->SetActive(false);
    bar->fill = 0;
    MainUI::OnStartUpOver.Add(this, &SplashBase::SplashBaseOut);
}

// The bar rises by at most 3 per second and stops at the progress. From 0.2 with a progress of
// 0.5, a frame of 0.05 seconds brings it to 0.35, and a second one to 0.5.
void SplashBase::Update() { bar->fill = std::min(progress, bar->fill + barPerSecond * Clock::UnscaledFrameTime()); }

void SplashBase::SplashBaseOut() {
    loadingPanel->SetActive(false);
    auto* player = Object().Get<ClipPlayer>();
    player->Play(exitClip);
    StartRoutine(UnloadSplashBase(player->Length(exitClip)));
}

Routine SplashBase::UnloadSplashBase(float delay) {
    co_await Seconds(delay);
    Scenes::Unload("splashbase");
}

}  // namespace brisklane
