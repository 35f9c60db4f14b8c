/*
 * Prepares the configuration and player data once per test, and imitates a restart by clearing the
 * world and loading the player again. Restart leaves the configuration as it is.
 */
#include "tests/kit/PlayerTest.h"

#include "engine/data/Preferences.h"
#include "engine/scene/World.h"

namespace kit {

using namespace engine;
using namespace brisklane;

PlayerTest::PlayerTest() {
    ConfigManager::Instance().SetAssetBundle({});
    ConfigManager::Instance().ClearGameData();
    ConfigManager::Instance().InitConfigManager();
    LocalDataManager::Instance().LoadLevelAssets({});
    LocalDataManager::Instance().LoadStageAssets({});
    Load();
}

void PlayerTest::Load() {
    SceneObject::Create("Profile").Add<CustomDataManager>();
    LocalDataManager::Instance().Init();
}

void PlayerTest::Restart(bool killed) {
    // A killed game gets no quit message, so whatever it saves only on quitting is lost.
    if (!killed) World::SendQuit();
    World::Clear();
    Preferences::Reload();
    Load();
}

}  // namespace kit
