/*
 * Books a won level into the profile within one save transaction, then tells the events about it.
 * The result also goes to the bridge, where the reports of the level read the stars. The main
 * progression and the league advance in different ways, while the reward, the player's stars and
 * the power rush are handled alike for both. The stars are posted last, when the player's own
 * totals are up to date.
 */
#include "board/level_flow/SaveWonLevel.h"

#include <algorithm>

#include "analytics/CustomAnalyticsEvent.h"
#include "board/interfaces/PlayerState.h"
#include "board/level_flow/StarPosts.h"
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/LiveEvents.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

namespace {

void AdvanceProgression(const WonLevel& won, int stars) {
    // Read before `OnLevelComplete` moves the player on. The stars and the pending reward belong
    // to the level that was played, not to the next one.
    const int played = Player().CurrentMatchThreeLevel;
    Player().OnLevelComplete();
    Player().AddLevelScore(won.score);
    Player().AddToTotalStars(played, stars);
    LevelsToReward.Add(std::to_string(played));
    CustomAnalyticsEvent::SetUserProperty("total_stars", std::to_string(Player().TotalStars),
                                          eAnalyticsEventReportingType::Both);
}

// The new tier is counted from the one before the level, so a level that began at tier 2 leads to
// tier 3, whatever the current tier is. `UpdateRound` runs for each win, and the second check is
// made only if it returns true.
void RaisePowerRushTier() {
    PowerRush& rush = PowerRush::Get();
    if (rush.UpdateRound() && !rush.HasStartedInBetweenLevel())
        rush.ChangeTier(MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel + 1);
}

}  // namespace

void SaveWonLevel(const WonLevel& won) {
    // Stays in scope until the end of the function, so that all the changes below belong to one
    // transaction.
    const SaveTransaction all;
    // A win brings at least 1 star and at most 3: 0 becomes 1, and 5 becomes 3.
    const int stars = std::clamp(won.stars, 1, 3);
    const bool isLeague = MetaIngameDataBridge::Instance().CurrentModeType == eGameMode::LEAGUE_PROGRESSION;
    MetaIngameDataBridge::Instance().LevelCompleted = true;
    MetaIngameDataBridge::Instance().StarsEarned = stars;
    MetaIngameDataBridge::Instance().LevelReward =
        GrantReward({.CoinReward = won.coins, .SuppliesReward = won.supplies});

    if (isLeague)
        Player().OnStageComplete();
    else
        AdvanceProgression(won, stars);
    Player().AddStars(stars);
    if (Player().IsFtueRunning()) Player().UpdateFtueStageProgress(Player().FtueStagesCompleted + 1);
    RaisePowerRushTier();
    PostStars(stars, isLeague);
}

}  // namespace brisklane
