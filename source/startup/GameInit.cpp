#include "startup/GameInit.h"

#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/reminders/LocalNotificationManager.h"
#include "game/utilities/Utility.h"
#include "startup/SplashBase.h"

namespace brisklane {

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
