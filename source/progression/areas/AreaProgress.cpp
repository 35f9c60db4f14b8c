/*
 * Connects the area and task managers to the loading of the configuration and to changes of the
 * profile. Both are filled once the documents are loaded.
 */
#include "progression/areas/AreaProgress.h"

#include "backend/profile/CloudProfileDataManager.h"
#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "progression/areas/AreaManager.h"
#include "progression/areas/TaskManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(AreaProgress);

void AreaProgress::Initialize() {
    Register();
    LoadedGameConfigurations::Instance().AllLoaded.Add(WeakRef<WeakRefTarget>(this), [] {
        TaskManager::Instance().Init(taskConfig);
        AreaManager::Instance().LoadConfig(*taskConfig);
    });
    if (const WeakRef profiles = CloudProfileDataManager::Instance())
        profiles->ProfileReplaced.Add(WeakRef(this), [] {
            // Reads only the saved progress again, since the areas themselves come from the
            // document. Otherwise the old profile's progress would remain in memory.
            TaskManager::Instance().LoadCurrentTask();
            if (const WeakRef area = AreaManager::Instance().CurrentArea()) area->LoadStatus();
        });
}

std::string AreaProgress::Name() {
    const WeakRef area = AreaManager::Instance().CurrentArea();
    return area ? area->AreaName() : std::string();
}

// May equal the number of areas when all are complete, while `Name` still gives the last one.
int AreaProgress::Index() { return AreaManager::Instance().CurrentAreaIndex(); }

}  // namespace brisklane
