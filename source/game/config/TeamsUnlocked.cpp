/*
 * Compares the player's current match-three level with the UnlockLevel from TeamRules,
 * inclusively.
 */
#include "game/config/TeamsUnlocked.h"

#include "game/config/records/MiscellaneousData.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

bool AreTeamsUnlocked() {
    const auto& rules = TeamRules();
    return Player().CurrentMatchThreeLevel >= rules.UnlockLevel;
}

}  // namespace brisklane
