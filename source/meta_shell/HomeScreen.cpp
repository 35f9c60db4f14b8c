#include "meta_shell/HomeScreen.h"

#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "game/utilities/Utility.h"

namespace brisklane {

DESCRIBE_COMPONENT(HomeScreen);

Ref<HomeScreen> HomeScreen::Instance;

void HomeScreen::Wake() {
    if (Instance) return Object().Destroy();
    Instance = this;
}

void HomeScreen::Enabled() {
    OnScreenSelected();
    Utility::AddScreensInQueue("HomeScreen");
}

void HomeScreen::Destroyed() {
    if (Instance == this) Instance = nullptr;
}

void HomeScreen::Play() {
    PopupManager::Open(eGamePopups::LEVEL_GOALS);
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
}

}  // namespace brisklane
