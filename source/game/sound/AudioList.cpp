#include "game/sound/AudioList.h"

#include "engine/data/Preferences.h"
#include "engine/scene/Describe.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(AudioList);

void AudioList::Wake() { panel->SetActive(false); }

void AudioList::LateUpdate() {
    const bool on = SoundBase::Instance() && Preferences::GetInt("EnableAudioList") == 1;
    panel->SetActive(on);
    if (!on) return;
    lines->text.clear();
    for (const std::string& line : SoundBase::Instance()->LastPlayedAudio()) lines->text += "\n" + line;
}

}  // namespace brisklane
