/*
 * Sends the analytics events for an offer to continue a level, when it is shown and again when the
 * player answers. Both reports fill their parameters through Describe, so an answer carries the
 * same level, round and items as its offer. ReportResponse then overwrites the fields that depend
 * on the choice. The offer also goes out as a custom event for Firebase.
 */
#include "level_screens/out_of_moves/OutOfMovesReports.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <boost/describe/enum_to_string.hpp>

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "analytics/reports/PlayerSituation.h"
#include "board/LevelManager.h"
#include "board/level_flow/Continues.h"
#include "engine/core/Json.h"
#include "game/rewards/Currencies.h"
#include "level_screens/out_of_moves/ContinueOffer.h"

namespace brisklane {

namespace {

// These are compared by content with ContinueResponse::choice, so they must stay equal to the
// strings that PreFailedNew passes.
constexpr std::string_view declined = "none";
constexpr std::string_view passPurchase = "qzp_iap";

// Lists what coins would buy: seconds or moves, depending on the level's limit, plus 1 of each
// booster under its enum name in lower case.
ItemMap OfferedItems(const ContinueOffer& offer) {
    ItemMap items;
    if (LevelManager::Instance()->LC.limitType == LIMIT::TIME)
        items.Set("seconds", offer.terms.ExtraSecWithCoins);
    else
        items.Set("moves", offer.terms.ExtraMovesWithCoins);
    for (const ExtraMoveBooster& booster : offer.terms.BoostersWithCoins)
        items.Set(boost::to_lower_copy(std::string(boost::describe::enum_to_string(booster.Booster, ""))), 1);
    return items;
}

// Fills what both events share. It describes the coin offer even if the player chose something
// else, so ReportResponse must call it before it sets its own values.
void Describe(LevelOomParameters& parameters, const ContinueOffer& offer, bool withAd) {
    const PlayerSituation player = PlayerSituation::Now();
    parameters.AdAvailable = withAd;
    parameters.ItemName = "coins";
    parameters.ItmOffered = OfferedItems(offer);
    parameters.Level = player.Level;
    parameters.Location = player.Location;
    parameters.Price = offer.terms.CoinsCost;
    parameters.RoundNo = player.RoundNo;
    parameters.TierNum = offer.tier;
}

}  // namespace

void ReportOffer(const ContinueOffer& offer, bool withAd) {
    const PlayerSituation player = PlayerSituation::Now();
    const LevelDifficulty difficulty = LevelManager::Instance()->LC.levelDifficulty;
    CustomAnalyticsEvent::LogEvent("another_chance",
                                   {{"level", player.Level},
                                    {"round_no", player.RoundNo},
                                    {"difficulty", boost::describe::enum_to_string(difficulty, "")},
                                    {"video_available", withAd ? "True" : "False"},
                                    {"item_name", CurrencyOf(RewardKind::Coins).PlatformName},
                                    {"price", offer.terms.CoinsCost},
                                    {"itm_offered", WriteJson(OfferedItems(offer))}},
                                   eAnalyticsEventReportingType::Firebase);
    LevelOomReqParameters parameters;
    Describe(parameters, offer, withAd);
    AnalyticsPostEventHelper::PostLevelOomReqEvent(parameters);
}

// For a choice other than "none", nRetryAttempt is read at the moment of the call. It is kept
// within 1 to 5, so 0 is reported as 1 and 7 as 5.
void ReportResponse(const ContinueOffer& offer, bool withAd, ContinueResponse response) {
    LevelOomRespParameters parameters;
    Describe(parameters, offer, withAd);
    parameters.ContinueChoice = response.choice;
    parameters.Continued = response.continued;
    // The pass isn't paid for with coins, so the item and the price from Describe don't apply.
    if (response.choice == passPurchase) {
        parameters.ItemName = response.choice;
        parameters.Price = 0;
    }
    // If the player declines, report the tier of the offer. Otherwise, report the number of continues so far.
    if (response.choice != declined)
        parameters.TierNum = std::clamp(LevelManager::Instance()->continues->nRetryAttempt, 1, 5);
    AnalyticsPostEventHelper::PostLevelOomRespEvent(parameters);
}

}  // namespace brisklane
