/*
 * Reports items that the player gets for free, buys or uses. Each report goes out twice: as a flat
 * map for Firebase, with four JSON texts per item list, and as a parameter object for
 * `AnalyticsPostEventHelper`, with one `ItemMap` per list. Both are filled from the same
 * `Circumstances`, so they agree on level, location and difficulty.
 */
#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "analytics/reports/PlayerSituation.h"
#include "engine/core/Json.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/Currencies.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {
namespace {

// The initializers take a snapshot when the object is created. Create one per report and use it
// for both channels.
struct Circumstances {
    PlayerSituation player = PlayerSituation::Now();
    std::string difficulty = Player().LastPlayedLevelDifficulty;

    void AddTo(Value::Map& event) const {
        event.Set("level", player.Level);
        // The key is left out if there is no positive round number, while the parameter object
        // below gets the number in any case.
        if (player.RoundNo > 0) event.Set("round_no", player.RoundNo);
        event.Set("difficulty", difficulty);
        event.Set("location", player.Location);
    }
    // Fits any type with these three fields. `Difficulty` isn't set here, so callers set it
    // themselves.
    template <class Parameters>
    void AddTo(Parameters& parameters) const {
        parameters.Level = player.Level;
        parameters.Location = player.Location;
        parameters.RoundNo = player.RoundNo;
    }
};

// Numbers the keys from 1: "itm_use" becomes "itm_use1" to "itm_use4".
void SetFour(Value::Map& event, const std::string& name, const std::array<std::string, 4>& texts) {
    for (std::size_t index = 0; index < texts.size(); ++index)
        event.Set(name + std::to_string(index + 1), texts[index]);
}

// Reads the balance at the moment of the call, so a change that should show up in it has to be
// made before the report.
Value::Map WithBalance() {
    using Items = CustomAnalyticsEvent;
    Value::Map event;
    SetFour(event, "itm_balance",
            {Items::GetItemBalanceJSON1(), Items::GetItemBalanceJSON2(), Items::GetItemBalanceJSON3(),
             Items::GetItemBalanceJSON4()});
    return event;
}

// The order is fixed: currencies, boosters chosen before a level, tools, lives. `lives` affects
// only the fourth text.
std::array<std::string, 4> RewardTexts(const GenericRewardData& reward, int lives) {
    using Items = CustomAnalyticsEvent;
    return {Items::GetItemRewardJSON1(reward), Items::GetItemRewardJSON2(reward), Items::GetItemRewardJSON3(reward),
            Items::GetItemRewardJSON4(reward, lives)};
}

// `acquiredTexts` and `acquired` describe the same items, once for each channel, so callers must
// derive both from the same data.
void ReportPurchase(int coinsUse, const std::array<std::string, 4>& acquiredTexts, const ItemMap& acquired,
                    const std::string& source) {
    const Circumstances circumstances;
    Value::Map event = WithBalance();
    // The price is a currency and therefore belongs in the first text. The empty objects keep all
    // four keys present.
    SetFour(event, "itm_use",
            {WriteJson(ItemMap{{CurrencyOf(RewardKind::Coins).PlatformName, coinsUse}}), "{}", "{}", "{}"});
    SetFour(event, "itm_acquired", acquiredTexts);
    circumstances.AddTo(event);
    event.Set("source", source);
    CustomAnalyticsEvent::LogEvent("ecn_item_buy", event, eAnalyticsEventReportingType::Firebase);

    EcnItemBuyParameters parameters;
    parameters.Difficulty = circumstances.difficulty;
    parameters.ItmAcquired = acquired;
    parameters.ItmBalance = CustomAnalyticsEvent::GetItemBalance();
    parameters.ItmUse = {{"coins", coinsUse}};
    circumstances.AddTo(parameters);
    parameters.Source = source;
    AnalyticsPostEventHelper::PostEcnItemBuyEvent(parameters);
}

}  // namespace

void CustomAnalyticsEvent::LogFreeItemAnalytics(const GenericRewardData& rewardData, const std::string& source,
                                                int livesCount) {
    // Not const, because the level may be lowered below. This has to happen before both `AddTo`
    // calls: a reward for finishing level 11 arrives at level 12 and is reported as 11 in both
    // channels.
    Circumstances circumstances;
    // The player gets this reward after moving on to the next level, so report the previous one.
    if (source == "level_end_reward") --circumstances.player.Level;

    Value::Map event = WithBalance();
    SetFour(event, "itm_acquired", RewardTexts(rewardData, livesCount));
    event.Set("source", source);
    circumstances.AddTo(event);
    LogEvent("ecn_item_free", event, eAnalyticsEventReportingType::Firebase);

    EcnItemFreeParameters parameters;
    parameters.Difficulty = circumstances.difficulty;
    // The list gets 0 as its number of lives; `livesCount` goes only into the fourth Firebase
    // text.
    parameters.ItmAcquired = GetItemReward(rewardData, 0);
    parameters.ItmBalance = GetItemBalance();
    circumstances.AddTo(parameters);
    parameters.Source = source;
    AnalyticsPostEventHelper::PostEcnItemFreeEvent(parameters);
}

void CustomAnalyticsEvent::LogItemBuyAnalytics(int coinsUse, const GenericRewardData& rewardData,
                                               const std::string& source, int livesCount) {
    ReportPurchase(coinsUse, RewardTexts(rewardData, livesCount), GetItemReward(rewardData, 0), source);
}

void CustomAnalyticsEvent::LogItemBuyAnalytics(int coinsUse, const ItemMap& items, const std::string& source) {
    // A ready list isn't split by kind. It goes into the fourth text as a whole, and the other
    // three stay empty.
    ReportPurchase(coinsUse, {"{}", "{}", "{}", WriteJson(items)}, items, source);
}

void CustomAnalyticsEvent::LogItemUseAnalytics(const GenericRewardData& useData) {
    const Circumstances circumstances;
    Value::Map event = WithBalance();
    // Currencies and tools are written in the same way as for rewards. Only the second text needs
    // a function of its own, because it marks infinite boosters. The fourth stays empty, so this
    // event lists no used lives for Firebase.
    SetFour(event, "itm_use",
            {GetItemRewardJSON1(useData), GetItemUseJSON2(useData), GetItemRewardJSON3(useData), "{}"});
    circumstances.AddTo(event);
    LogEvent("ecn_item_use", event, eAnalyticsEventReportingType::Firebase);

    EcnItemUseParameters parameters;
    parameters.Difficulty = circumstances.difficulty;
    parameters.ItmBalance = GetItemBalance();
    parameters.ItmUse = GetItemUse(useData);
    circumstances.AddTo(parameters);
    AnalyticsPostEventHelper::PostEcnItemUseEvent(parameters);
}

}  // namespace brisklane
