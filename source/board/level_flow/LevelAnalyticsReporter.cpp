/*
 * Turns what happens in a level into analytics events, user properties and crash keys. At the
 * start of a level it takes a snapshot of the player's situation and sends it twice, once as a map
 * of named values and once as a parameter struct. It also keeps the level number from that
 * snapshot, and the report at the end reuses it, so `LogLevelStart` has to run before
 * `LogLevelOver`. The reports for free items, boosters and single steps keep no state and are
 * passed straight on.
 */
#include "board/level_flow/LevelAnalyticsReporter.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <boost/describe/enum_to_string.hpp>

#include "analytics/CommonAttributes.h"
#include "analytics/EventLevelOver.h"
#include "analytics/events/GameEvents.h"
#include "analytics/reports/PlayerSituation.h"
#include "board/interfaces/PlayerState.h"
#include "engine/core/Json.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelAnalyticsReporter);

namespace {

constexpr auto toPlatform = eAnalyticsEventReportingType::Firebase;

// Lists the boosters picked before the level, each with a count of 1. An infinite booster gets the
// prefix "infinite_", so that it is counted apart from one that the player owns by number.
ItemMap ChosenBoosters() {
    ItemMap boosters;
    for (const BoostType booster : MetaIngameDataBridge::Instance().PreGameBoosterList) {
        const std::string name = boost::to_lower_copy(std::string(boost::describe::enum_to_string(booster, "")));
        boosters.Set(
            (MetaIngameDataBridge::Instance().PreGameInfiniteBoosterContains(booster) ? "infinite_" : "") + name, 1);
    }
    return boosters;
}

}  // namespace

void LevelAnalyticsReporter::Wake() {
    // Registers only if a profile exists, since the reports below read the player's data.
    if (CustomDataManager::Instance()) Register();
}

void LevelAnalyticsReporter::LogLevelStart(int shownLevel, const std::string& difficulty, int roundNo) {
    const PlayerSituation player = PlayerSituation::Now();
    const ItemMap boosters = ChosenBoosters();
    // Kept for `LogLevelOver`. Saving a win moves the profile on to the next level, so reading the
    // number again at the end could give a different one than the start event had.
    reportedLevel = player.Level;
    CustomAnalyticsEvent::SetUserProperty("player_sl",
                                          boost::describe::enum_to_string(PlayerState::Get().SkillLevel(), ""),
                                          eAnalyticsEventReportingType::Both);
    CustomAnalyticsEvent::SetCurrentScreen("screen_game", "LevelManager");
    SetCrashKeys(PrepareCommonAttributesList());

    Value::Map event{{"level", player.Level}};
    // In the league, "level" holds the player's own number from the snapshot, so the level that is
    // shown on the board goes into a separate field.
    if (MetaIngameDataBridge::Instance().CurrentModeType == eGameMode::LEAGUE_PROGRESSION)
        event.Set("orig_level", shownLevel);
    event.Set("difficulty", difficulty);
    event.Set("location", player.Location);
    event.Set("itm_use1", "{}");
    event.Set("itm_use2", WriteJson(boosters));
    event.Set("itm_use3", "{}");
    event.Set("itm_use4", "{}");
    // Left out while lives are infinite, because the number would say nothing then. The parameter
    // struct below carries the number in both cases, next to its flag for infinite lives.
    if (!player.HasInfiniteLives) event.Set("lives", player.Lives);
    event.Set("round_no", roundNo);
    event.Set("inifinte_lives", player.HasInfiniteLives ? 1 : 0);
    event.Set("thunder_tier", player.ThunderTier);
    event.Set("active_events", player.ActiveEventsText());
    CustomAnalyticsEvent::LogEvent("level_start", event, toPlatform);

    LevelStartParameters parameters;
    parameters.ActiveFeatures = TextList(player.ActiveEvents.begin(), player.ActiveEvents.end());
    parameters.Difficulty = difficulty;
    parameters.InifinteLives = player.HasInfiniteLives ? 1 : 0;
    parameters.ItmUse = boosters;
    parameters.Level = player.Level;
    parameters.Lives = player.Lives;
    parameters.Location = player.Location;
    parameters.RoundNo = roundNo;
    parameters.ThunderTier = player.ThunderTier;
    AnalyticsPostEventHelper::PostLevelStartEvent(parameters);
}

void LevelAnalyticsReporter::LogLevelUp() {
    const UserData& user = Player();
    CustomAnalyticsEvent::SetUserProperty("max_level", std::to_string(user.CurrentMatchThreeLevel),
                                          eAnalyticsEventReportingType::Both);
    const PlayerSituation player = PlayerSituation::Now();
    LevelUpParameters parameters;
    parameters.Location = player.Location;
    parameters.Level = player.Level;
    AnalyticsPostEventHelper::PostLevelUpEvent(parameters);
}

void LevelAnalyticsReporter::LogLevelOver(const EventLevelOverEventArgs& over) {
    EventLevelOverEventArgs reported = over;
    // Replaces the caller's number, which has an offset in the league, so that the start and the
    // end of a level carry the same one. The copy is needed because the argument is const.
    reported.Level = reportedLevel;
    CustomAnalyticsEvent::LogEvent("level_end", reported);
    SetCrashKeys(PrepareCommonAttributesMiniList());
}

void LevelAnalyticsReporter::LogFreeItems(const GenericRewardData& reward, const std::string& source) {
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, source, 0);
}

void LevelAnalyticsReporter::LogBoosterUse(BoostType kind) {
    CustomAnalyticsEvent::LogItemUseAnalytics({.Boosters = {{kind, 1}}});
}

void LevelAnalyticsReporter::LogLevelStep(const std::string& step) { CustomAnalyticsEvent::LogLevelStep(step); }

}  // namespace brisklane
