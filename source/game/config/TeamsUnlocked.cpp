#include "game/config/TeamsUnlocked.h"

#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

bool AreTeamsUnlocked() {
    const auto& rules = LoadedGameConfigurations::Instance().miscellaneousConfigs->ClanConfigsData;
    return Player().CurrentMatchThreeLevel >= rules.UnlockLevel;
}

}  // namespace brisklane
