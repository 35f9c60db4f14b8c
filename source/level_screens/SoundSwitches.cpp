/*
 * Turns music and sounds off and on with two buttons. The component keeps no state of its own: a
 * click changes the volume, and ShowSwitches then draws both buttons from the current volumes.
 */
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

class SoundSwitches : public Component {
public:
    void OnMusicClick();
    void OnSoundClick();

    // Their first child is the image for "off", the second one for "on".
    WeakRef<SceneObject> musicBtn, soundBtn;

    // Picks up volumes that changed while the buttons were hidden.
    void Enabled() override { ShowSwitches(); }

private:
    void ShowSwitches();
};
BOOST_DESCRIBE_STRUCT(SoundSwitches, (Component), (musicBtn, soundBtn, OnMusicClick, OnSoundClick))

DESCRIBE_COMPONENT(SoundSwitches);

namespace {

void Show(const SceneObject& button, bool isOff) {
    button.Child(0).SetActive(isOff);
    button.Child(1).SetActive(!isOff);
}

}  // namespace

void SoundSwitches::ShowSwitches() {
    Show(*soundBtn, SoundBase::Volume() <= 0);
    // Without a music player, the button shows "on".
    Show(*musicBtn, MusicBase::Instance() && MusicBase::Instance()->MusicVolume() <= 0);
}

void SoundSwitches::OnMusicClick() {
    if (MusicBase* music = MusicBase::Instance().Get())
        music->SetMusicVolume(music->MusicVolume() > 0 ? 0 : music->MaxVolume());
    ShowSwitches();
}

void SoundSwitches::OnSoundClick() {
    // The old volume isn't remembered: 0.4 goes to 0 and then to 1.
    SoundBase::SetVolume(SoundBase::Volume() > 0 ? 0 : 1);
    ShowSwitches();
}

}  // namespace brisklane
