#include "startup/GameInit.h"

#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/reminders/LocalNotificationManager.h"
#include "game/utilities/Utility.h"
#include "startup/SplashBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(GameInit);

Ref<GameInit> GameInit::Instance;

void GameInit::Wake() {
    if (!SplashBase::Instance) Scenes::Load("splashbase");
    if (Instance) return Object().Destroy();
    Instance = this;
}

void GameInit::Enabled() { Utility::AddScreensInQueue("GameInit"); }

void GameInit::Start() {
    LocalNotificationManager::Init();
    LocalNotificationManager::CheckStatus();
    LocalNotificationManager::CancelAll();
}

void GameInit::Destroyed() {
    if (Instance == this) Instance = nullptr;
}

}  // namespace brisklane
