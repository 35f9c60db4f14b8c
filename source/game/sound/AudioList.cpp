/*
 * Copies the last sounds recorded by SoundBase into a label in each LateUpdate while the
 * preference is 1, and hides the panel otherwise.
 */
#include "engine/data/Preferences.h"
#include "engine/draw/Label.h"
#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

// Shows the latest sounds. The developer menu switches it on.
class AudioList : public Component {
public:
    WeakRef<SceneObject> panel;
    WeakRef<Label> lines;

    void Wake() override;
    void LateUpdate() override;
};
BOOST_DESCRIBE_STRUCT(AudioList, (Component), (panel, lines))

DESCRIBE_COMPONENT(AudioList);

// Keeps the panel hidden until the first LateUpdate has checked the preference.
void AudioList::Wake() { panel->SetActive(false); }

void AudioList::LateUpdate() {
    // Checking the instance first also guards the loop below, which dereferences it.
    const bool on = SoundBase::Instance() && Preferences::GetInt("EnableAudioList") == 1;
    panel->SetActive(on);
    if (!on) return;
    lines->text.clear();
    for (const std::string& line : SoundBase::Instance()->LastPlayedAudio()) lines->text += "\n" + line;
}

}  // namespace brisklane
