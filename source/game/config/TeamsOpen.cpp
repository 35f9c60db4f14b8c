/*
 * Compares the player's current match-three level with the UnlockLevel in the general
 * configuration; reaching exactly that level is enough.
 */
#include "game/config/TeamsOpen.h"

#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

bool AreTeamsOpen() {
    const auto& rules = LoadedGameConfigurations::Instance().miscellaneousConfigs->ClanConfigsData;
    return Player().CurrentMatchThreeLevel >= rules.UnlockLevel;
}

}  // namespace brisklane
