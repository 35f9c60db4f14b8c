#include "level_screens/SoundSwitches.h"

#include "engine/scene/Describe.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(SoundSwitches);

void SoundSwitches::ShowSwitches() {
    soundBtn->Child(0).SetActive(SoundBase::Volume() <= 0);
    musicBtn->Child(0).SetActive(MusicBase::Instance() && MusicBase::Instance()->MusicVolume() <= 0);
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
