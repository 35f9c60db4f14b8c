/*
 * Builds attribute maps that describe the player's current state, and writes such maps to the
 * crash keys as text. The full list extends the short one with booster balances from a table and
 * with the state of live events.
 */
#include "analytics/CommonAttributes.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/core/Json.h"
#include "game/interfaces/LiveEvents.h"
#include "game/lives/LivesManager.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {
namespace {

struct Balance {
    const char* name;
    BoostType booster;
};
// The names don't follow the enumerators, for example "bomb" stands for `Rainbow`, so each pair is
// written out. A new row is enough to report another booster.
constexpr Balance balances[] = {
    {"cm_boost_stripespackage_balance", BoostType::Explosive},
    {"cm_boost_stripes_balance", BoostType::Stripes},
    {"cm_boost_bomb_balance", BoostType::Rainbow},
    {"cm_boost_shovel_balance", BoostType::Shovel},
    {"cm_boost_hand_balance", BoostType::Hand},
    {"cm_boost_clrrow_balance", BoostType::ClearRowLR},
    {"cm_boost_clrcolumn_balance", BoostType::ClearColTB},
    {"cm_boost_meteorshower_balance", BoostType::MeteorShower},
};

}  // namespace

Value::Map PrepareCommonAttributesMiniList() {
    const UserData& player = Player();
    // Mind the names: the gems balance is read from `CoinsCount` and the coin balance from
    // `SuppliesCount`.
    Value::Map attributes{{"cm_lives_balance", player.Lives.LivesCount.Get()},
                          {"cm_gems_balance", player.CoinsCount.Get()},
                          {"cm_coin_balance", player.SuppliesCount.Get()}};
    // Without a manager the key is left out, so a 0 always means that infinite lives are inactive.
    if (LivesManager::Instance()) attributes.Set("cm_infinite_lives_status", Lives().IsInfiniteActive() ? 1 : 0);
    return attributes;
}

Value::Map PrepareCommonAttributesList() {
    const UserData& player = Player();
    Value::Map attributes = PrepareCommonAttributesMiniList();
    for (const Balance& one : balances) attributes.Set(one.name, player.BoosterQuantity(one.booster));
    // The tier is read only after `UpdateRound` returns true. The events below add their key only
    // if they have an id.
    if (PowerRush::Get().UpdateRound()) attributes.Set("cm_event_thunderrush", PowerRush::Get().CurrentTier());
    if (const auto id = StarTournament::Get().Id()) attributes.Set("cm_startournament_id", *id);
    if (const auto id = Team::Get().GiftBoxEventId()) attributes.Set("cm_event_teamgiftbox", *id);
    return attributes;
}

void SetCrashKeys(const Value::Map& values) {
    for (const auto& [key, value] : values) CustomAnalyticsEvent::SetCrashKey(key, PlainText(value));
}

}  // namespace brisklane
