/*
 * Takes a snapshot of the player's progress and possessions, as a record that can be written as
 * JSON. `Now` needs a loaded profile and throws an exception without one. It copies simple values
 * from the profile, then asks the area and lives managers for the rest.
 */
#include "app/PlayerReport.h"

#include "app/Options.h"
#include "engine/core/Records.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "progression/areas/AreaManager.h"

RECORD_JSON(brisklane::PlayerReport)

namespace brisklane {

PlayerReport PlayerReport::Now() {
    if (!CustomDataManager::Instance()) throw engine::Exception("the profile is not loaded yet");
    const UserData& user = Player();
    PlayerReport report{.time = FormatUtcTime(engine::Clock::UtcNow()),
                        .isFirstTimeUser = user.IsFirstTimeUser(),
                        .level = user.CurrentMatchThreeLevel,
                        .stage = user.CurrentLeagueStage,
                        .stars = user.TotalStars,
                        .coins = user.CoinsCount,
                        .supplies = user.SuppliesCount,
                        .lives = user.Lives.LivesCount,
                        .paid = user.TotalIAPAmount};
    int left = AreaManager::Instance().CurrentAreaIndex();
    for (AreaInfo& area : AreaManager::Instance().AreaList()) {
        // Areas before the current one count as finished: with index 2, `left` is 2, 1 and 0, so
        // the first two are. Their decorations add their cost even if they aren't marked as
        // placed.
        const bool isFinished = left-- > 0;
        area.LoadStatus();  // only the current area's status is up to date
        for (const DecorationInfo& decoration : area.DecorationList())
            if (decoration.IsPlaced || isFinished) report.built += decoration.Cost;
    }
    // Without a lives manager, the field keeps its initial value.
    if (LivesManager::Instance()) report.infiniteLives = static_cast<int>(Lives().InfiniteTimeLeftInSecs());
    for (const BoostersCountData& owned : user.BoostersOwned())
        report.boosters[boost::describe::enum_to_string(owned.BoosterType, "")] = owned.Count;
    return report;
}

}  // namespace brisklane
