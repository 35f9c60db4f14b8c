#include "progression/LiveEvents.h"

#include "backend/profile/CloudProfileDataManager.h"
#include "engine/scene/Describe.h"
#include "foundation/build/DebugBuild.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/profile/LocalDataManager.h"
#include "progression/ProgressionCheats.h"
#include "progression/power_rush/PowerRushEventManager.h"
#include "progression/quests/QuestManager.h"
#include "progression/season_pass/BattlePassManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(LiveEvents);

void LiveEvents::Initialize() {
    // Create the managers, because lower layers need their interfaces from now on.
    Pass();
    Quests();
    if (IsDebugBuild()) ProgressionCheats::Instance();
    LoadedGameConfigurations::Instance().AllLoaded.Add(WeakRef<WeakRefTarget>(this), [] {
        Pass().CheckTiers();
        Pass().LoadBundle();
    });
    // Raised while the win is being processed, before it is shown and reported.
    Player().OnLevelCompletion.Add(this, &LiveEvents::CollectFromLevel);
    if (const auto cloud = CloudProfileDataManager::Instance())
        cloud->ProfileReplaced.Add(WeakRef<WeakRefTarget>(this), [] {
            MetaIngameDataBridge::Instance().EndLevel();  // another player completed that level
            Quests().ClearData();
            Pass().CheckTiers();
            if (PowerRushEventManager::Instance()) PowerRushEventManager::Init();
        });
}

void LiveEvents::CollectFromLevel() {
    Pass().CollectFromLevel();
    Quests().CollectFromLevel();
}

}  // namespace brisklane
