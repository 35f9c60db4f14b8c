#include "level_screens/SoundSwitches.h"

#include "engine/scene/Describe.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(SoundSwitches);

namespace {

void Show(const SceneObject& button, bool isOff) {
    button.Child(0).SetActive(isOff);
    button.Child(1).SetActive(!isOff);
}

}  // namespace

void SoundSwitches::ShowSwitches() {
    Show(*soundBtn, SoundBase::Volume() <= 0);
    Show(*musicBtn, MusicBase::Instance() && MusicBase::Instance()->MusicVolume() <= 0);
}

void SoundSwitches::OnMusicClick() {
    if (MusicBase* music = MusicBase::Instance().Get())
        music->SetMusicVolume(music->MusicVolume() > 0 ? 0 : music->MaxVolume());
    ShowSwitches();
}

void SoundSwitches::OnSoundClick() {
    SoundBase::SetVolume(SoundBase::Volume() > 0 ? 0 : 1);
    ShowSwitches();
}

}  // namespace brisklane
