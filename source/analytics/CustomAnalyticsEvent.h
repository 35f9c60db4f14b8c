#pragma once

#include <map>
#include <string>
#include <vector>

#include "analytics/events/EventParameters.h"
#include "game/BoostType.h"

namespace brisklane {

enum class eAnalyticsEventReportingType { Firebase, Quvo, Both };  // the app platform, the pipeline

struct EventLevelOverEventArgs;
struct GenericRewardData;

// The game's way to the app platform, and its richest reports, which go to both channels. Main thread.
class CustomAnalyticsEvent {
public:
    static void SetUserId(const std::string& playerId);
    static void SetUserProperty(const std::string& name, const std::string& property,
                                eAnalyticsEventReportingType reportingType);
    // What a crash report tells of the player.
    static void SetCrashKey(const std::string& key, const std::string& value);
    static void SetCurrentScreen(const std::string& screenName, const std::string& screenClass);
    // To the app platform only, whatever the type: the pipeline has typed events. Of the parameters only texts and
    // numbers are sent.
    static void LogEvent(const std::string& eventName, const Value::Map& parameters,
                         eAnalyticsEventReportingType reportingType);

    // --- reports; they need the player's state
    static void LogEvent(const std::string& eventName, const EventLevelOverEventArgs& args);
    static void LogFreeItemAnalytics(const GenericRewardData& rewardData, const std::string& source, int livesCount);
    static void LogItemBuyAnalytics(int coinsUse, const GenericRewardData& rewardData, const std::string& source,
                                    int livesCount);
    static void LogItemBuyAnalytics(int coinsUse, const ItemMap& items, const std::string& source);
    static void LogItemUseAnalytics(const GenericRewardData& useData);

    // A step of the first levels: "level_3_50_complete".
    static void LogLevelStep(const std::string& step);
    // The player chose to watch an advert.
    static void LogRewardedAdClicked(const std::string& placement, const std::string& screen);

    // --- items for the app platform, as JSON texts: currencies, boosters before a level, boosters in it, lives
    static std::string GetItemRewardJSON1(const GenericRewardData& reward);
    static std::string GetItemRewardJSON2(const GenericRewardData& reward);
    static std::string GetItemRewardJSON3(const GenericRewardData& reward);
    static std::string GetItemRewardJSON4(const GenericRewardData& reward, int lives);
    // The other parts of what was used read like those of a reward.
    static std::string GetItemUseJSON2(const GenericRewardData& used,
                                       const std::map<BoostType, int>& infiniteBoosters = {});
    static std::string GetItemBalanceJSON1();
    static std::string GetItemBalanceJSON2();
    static std::string GetItemBalanceJSON3();
    static std::string GetItemBalanceJSON4();

    // --- items for the pipeline
    static ItemMap GetItemReward(const GenericRewardData& reward, int lives);
    static ItemMap GetItemUse(const GenericRewardData& used, const std::map<BoostType, int>& infiniteBoosters = {});
    static ItemMap GetItemBalance();
};

}  // namespace brisklane
