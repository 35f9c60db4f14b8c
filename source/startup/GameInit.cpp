#include "engine/scene/Describe.h"
#include "engine/scene/SceneSingleton.h"
#include "engine/scene/Scenes.h"
#include "game/reminders/LocalNotificationManager.h"
#include "game/utilities/Utility.h"
#include "startup/SplashBase.h"

namespace brisklane {

// Part of the start-up scene. Loads the splash overlay again if the game restarts without its first scene.
class GameInit : public SceneInstance<GameInit> {
public:
    void Enabled() override;
    void Start() override;

private:
    void Initialize() override;
};
BOOST_DESCRIBE_STRUCT(GameInit, (Component), ())

DESCRIBE_COMPONENT(GameInit);

void GameInit::Initialize() {
    if (!SplashBase::Instance()) Scenes::Load("splashbase");
}

void GameInit::Enabled() { Utility::AddScreensInQueue("GameInit"); }

void GameInit::Start() {
    LocalNotificationManager::Init();
    LocalNotificationManager::CheckStatus();
    LocalNotificationManager::CancelAll();
}

}  // namespace brisklane
