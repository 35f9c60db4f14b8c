#include "startup/BootstrapHandler.h"

#include "engine/data/RemoteContent.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/config/ConfigManager.h"
#include "game/profile/LocalDataManager.h"
#include "startup/SplashBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(BootstrapHandler);

void BootstrapHandler::Start() { StartRoutine(LoadMainMenu()); }

Routine BootstrapHandler::LoadMainMenu() {
    co_await NextFrame();
    ConfigManager::Instance().InitConfigManager();
    LocalDataManager::Instance().Init();
    SplashBase::Instance->SetProgress(0.6f);
    co_await RemoteContent::Initialise();
    SplashBase::Instance->SetProgress(1);
    SplashBase::Instance->loadingPanel->SetActive(true);
    const Wait barIsFull = Until([] { return SplashBase::Instance->IsBarFull(); });
    co_await barIsFull;

    const auto home = Scenes::LoadInBackground("mainui");
    const Wait homeStands = Until([home] { return home->done; });
    co_await homeStands;
    SplashBase::Instance->loadingPanel->SetActive(false);
    Scenes::Unload("splash");
}

}  // namespace brisklane
