#include "game/screen_parts/CollectFadeComplete.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(CollectFadeComplete);

void CollectFadeComplete::OnStateExit() {
    LocalDataManager::Instance().UserData.AddCoins(0, false, true);
    Object().Destroy();
}

}  // namespace brisklane
