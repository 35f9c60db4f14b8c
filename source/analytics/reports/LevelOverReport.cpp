/*
 * Reports the end of a level to two analytics channels and, after some wins, to the attribution
 * SDK. LogEvent takes one snapshot of the player, lower-cases the difficulty and packs the spent
 * coins and boosters into a reward record. It hands the same values to both report functions, so
 * the channels agree on them. One function builds a named event whose lists are JSON texts, the
 * other fills a typed parameter record.
 */
#include <algorithm>
#include <boost/algorithm/string/case_conv.hpp>
#include <fmt/core.h>

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/EventLevelOver.h"
#include "analytics/events/GameEvents.h"
#include "analytics/reports/PlayerSituation.h"
#include "engine/core/Json.h"
#include "game/interfaces/LiveEvents.h"
#include "game/interfaces/WeeklyQuest.h"
#include "game/rewards/Currencies.h"

namespace brisklane {
namespace {

// Winning one of these levels is also reported to the attribution SDK, to show how far new players get.
constexpr int milestones[] = {1, 5, 10, 15, 50};

void ReportToPlatform(const std::string& eventName, const EventLevelOverEventArgs& args, const std::string& difficulty,
                      const PlayerSituation& player, const GenericRewardData& used) {
    using Items = CustomAnalyticsEvent;
    Value::Map event{{"level", args.Level}, {"difficulty", difficulty}, {"location", player.Location}};
    // While lives are infinite the count is left out here, so a reader of this event must look at
    // the flag below first. ReportToPipeline sends both values in either case.
    if (!player.HasInfiniteLives) event.Set("lives", player.Lives);
    event.Set("round_no", args.RoundNo);
    event.Set("inifinte_lives", player.HasInfiniteLives ? 1 : 0);
    event.Set("thunder_tier", player.ThunderTier);
    event.Set("active_events", player.ActiveEventsText());
    event.Set("moves", args.Moves);
    event.Set("moves_left", args.MovesLeft);
    event.Set("result", args.Result);
    event.Set("score", args.Score);
    event.Set("stars", args.Stars);
    event.Set("duration", args.Duration);
    event.Set("goals", WriteJson(args.GoalsList));
    event.Set("goals_comp", WriteJson(args.GoalsCompletedList));
    event.Set("created_pwrup_use", WriteJson(args.PowerupsDetonatedList));
    event.Set("itm_use1", WriteJson(ItemMap{{CurrencyOf(RewardKind::Coins).PlatformName, args.CoinsSpent}}));
    event.Set("itm_use2", Items::GetItemUseJSON2(used, args.InfiniteBoostersUsed));
    event.Set("itm_use3", Items::GetItemRewardJSON3(used));
    event.Set("itm_use4", "{}");
    event.Set("itm_acquired1", Items::GetItemRewardJSON1(args.LevelReward));
    event.Set("itm_acquired2", Items::GetItemRewardJSON2(args.LevelReward));
    event.Set("itm_acquired3", Items::GetItemRewardJSON3(args.LevelReward));
    event.Set("itm_acquired4", Items::GetItemRewardJSON4(args.LevelReward, 0));
    CustomAnalyticsEvent::LogEvent(eventName, event, eAnalyticsEventReportingType::Firebase);
}

void ReportToPipeline(const EventLevelOverEventArgs& args, const std::string& difficulty, const PlayerSituation& player,
                      const GenericRewardData& used) {
    ItemMap acquired = CustomAnalyticsEvent::GetItemReward(args.LevelReward, 0);
    // A quest in progress adds its pending count to the level's own rewards. The milestone is
    // counted from 1 in the key: quest "q7" with MilestoneIndex 2 becomes "q7_3". ReportToPlatform
    // passes on LevelReward without this entry.
    if (const auto quest = WeeklyQuest::Get().Progress())
        acquired.Set(fmt::format("{}_{}", quest->Id, quest->MilestoneIndex + 1), quest->PendingCollectedTarget);

    LevelEndParameters parameters;
    parameters.ActiveFeatures = TextList(player.ActiveEvents.begin(), player.ActiveEvents.end());
    parameters.CreatedPwrupUse = args.PowerupsDetonatedList;
    parameters.Difficulty = difficulty;
    parameters.Duration = args.Duration;
    parameters.Goals = args.GoalsList;
    parameters.GoalsComp = args.GoalsCompletedList;
    parameters.InifinteLives = player.HasInfiniteLives ? 1 : 0;
    parameters.ItmAcquired = acquired;
    parameters.ItmUse = CustomAnalyticsEvent::GetItemUse(used, args.InfiniteBoostersUsed);
    parameters.Level = args.Level;
    parameters.Lives = player.Lives;
    parameters.Location = player.Location;
    parameters.Moves = args.Moves;
    parameters.MovesAdded = args.AdditionalMoves;
    parameters.MovesLeft = args.MovesLeft;
    parameters.OomTimes = args.OutOfMoveShown;
    parameters.Result = args.Result;
    parameters.RoundNo = args.RoundNo;
    parameters.Score = args.Score;
    parameters.Stars = args.Stars;
    parameters.ThunderTier = player.ThunderTier;
    AnalyticsPostEventHelper::PostLevelEndEvent(parameters);
}

}  // namespace

void CustomAnalyticsEvent::LogEvent(const std::string& eventName, const EventLevelOverEventArgs& args) {
    const PlayerSituation player = PlayerSituation::Now();
    // The classic locale changes just A to Z, whatever the global locale is, so "Hard" is reported
    // as "hard" on each device.
    const std::string difficulty = boost::to_lower_copy(args.Difficulty, std::locale::classic());
    // What the player used goes into the same kind of record as a reward, because GetItemUse and
    // GetItemUseJSON2 take their input in that form.
    GenericRewardData used{.CoinReward = args.CoinsSpent};
    for (const auto& [booster, count] : args.BoostersUsed) used.Boosters.push_back({booster, count});
    ReportToPlatform(eventName, args, difficulty, player, used);
    ReportToPipeline(args, difficulty, player, used);
    // The level must equal a listed number: a win on level 10 sends "level_end_level_10", one on
    // level 11 sends nothing. Nothing here remembers earlier wins, so winning the same level again
    // sends the event again.
    if (args.Result == "win" && std::ranges::count(milestones, args.Level))
        Attribution::Get().TrackEvent(fmt::format("level_end_level_{}", args.Level));
}

}  // namespace brisklane
