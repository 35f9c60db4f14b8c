/*
 * Collects what analytics reports tell about the player at the moment of the call. Now() asks
 * several managers of the game, and where one has nothing to tell, the field keeps its default
 * from the struct.
 */
#include "analytics/reports/PlayerSituation.h"

#include "engine/core/Json.h"
#include "engine/data/Preferences.h"
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/LiveEvents.h"
#include "game/lives/LivesManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

PlayerSituation PlayerSituation::Now() {
    constexpr int firstStage = 100000;
    const UserData& user = Player();
    const MetaIngameDataBridge& bridge = MetaIngameDataBridge::Instance();

    PlayerSituation now;
    // League stages are moved far above the main levels, so that one number tells both apart:
    // stage 7 is reported as 100007.
    now.Level = bridge.CurrentModeType == eGameMode::MAIN_PROGRESSION ? user.CurrentMatchThreeLevel
                                                                      : firstStage + user.CurrentLeagueStage;
    now.Location = CurrentArea::Get().Name();
    // Without a manager, the report says 0 lives and no infinite ones.
    if (LivesManager::Instance()) {
        now.Lives = brisklane::Lives().LivesCount();
        now.HasInfiniteLives = brisklane::Lives().IsInfiniteActive();
    }
    if (PowerRush::Get().UpdateRound()) now.ThunderTier = bridge.PowerRushTierBeforeLevel;
    for (const auto& id : {StarTournament::Get().Id(), Team::Get().GiftBoxEventId()})
        if (id) now.ActiveEvents.push_back(*id);
    now.RoundNo = Preferences::GetInt("ConsecutiveLossCount");
    return now;
}

std::string PlayerSituation::ActiveEventsText() const {
    return WriteJson(Value::List(ActiveEvents.begin(), ActiveEvents.end()));
}

}  // namespace brisklane
