#pragma once

#include <map>
#include <string>
#include <vector>

#include "analytics/events/EventParameters.h"
#include "game/BoostType.h"

namespace brisklane {

enum class eAnalyticsEventReportingType { Firebase, Quvo, Both };  // Firebase: the app platform; Quvo: the pipeline

struct EventLevelOverEventArgs;
struct GenericRewardData;

// Sends events and facts about the player to the app platform. Also creates the most detailed reports, which go to both
// channels. Main thread only.
class CustomAnalyticsEvent {
public:
    static void SetUserId(const std::string& playerId);
    static void SetUserProperty(const std::string& name, const std::string& property,
                                eAnalyticsEventReportingType reportingType);
    static void SetCrashKey(const std::string& key, const std::string& value);
    static void SetCurrentScreen(const std::string& screenName, const std::string& screenClass);
    // Sends the event to the app platform only, because the pipeline has typed events. Does nothing if the type is
    // Quvo. Leaves out parameters that are neither strings nor numbers.
    static void LogEvent(const std::string& eventName, const Value::Map& parameters,
                         eAnalyticsEventReportingType reportingType);

    // --- reports; they need the player's state
    static void LogEvent(const std::string& eventName, const EventLevelOverEventArgs& args);
    static void LogFreeItemAnalytics(const GenericRewardData& rewardData, const std::string& source, int livesCount);
    static void LogItemBuyAnalytics(int coinsUse, const GenericRewardData& rewardData, const std::string& source,
                                    int livesCount);
    static void LogItemBuyAnalytics(int coinsUse, const ItemMap& items, const std::string& source);
    static void LogItemUseAnalytics(const GenericRewardData& useData);

    // Reports a step in the first levels, such as "level_3_50_complete".
    static void LogLevelStep(const std::string& step);
    static void LogRewardedAdClicked(const std::string& placement, const std::string& screen);

    // --- items for the app platform, as JSON: currencies, boosters chosen before a level, tools, lives
    static std::string GetItemRewardJSON1(const GenericRewardData& reward);
    static std::string GetItemRewardJSON2(const GenericRewardData& reward);
    static std::string GetItemRewardJSON3(const GenericRewardData& reward);
    static std::string GetItemRewardJSON4(const GenericRewardData& reward, int lives);
    // For other items that were used, call the GetItemReward functions.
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
