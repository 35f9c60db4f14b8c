/*
 * Puts up the splash overlay and then replaces its own scene with the one that runs the start-up
 * steps.
 */
#include "engine/core/Log.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneSingleton.h"
#include "engine/scene/Scenes.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/timers/SecondsTimer.h"
#include "game/utilities/Utility.h"

namespace brisklane {

// Starts the game: shows the splash overlay, and loads the scene of the BootstrapHandler behind it.
class PreSplash : public SceneInstance<PreSplash> {
public:
    void Enabled() override;
    void Start() override;

private:
    void Initialize() override;
};
BOOST_DESCRIBE_STRUCT(PreSplash, (Component), ())

DESCRIBE_COMPONENT(PreSplash);

void PreSplash::Initialize() {
    LanguageManager::Instance().LoadBuiltInTexts();
    Scenes::Load("splashbase");
    SoundBase::Init();
}

void PreSplash::Enabled() { Utility::AddScreensInQueue("PreSplash"); }

void PreSplash::Start() {
    SetLogEnabled(false);
    SecondsTimer::Init();
    // The overlay was loaded as a scene of its own, so it still covers the screen between this
    // unload and the arrival of the splash scene, which loads in the background.
    Scenes::Unload("presplash");
    Scenes::LoadInBackground("splash");
}

}  // namespace brisklane
