/*
 * Holds the table that ties each currency to its balance in the profile, its amount in a reward,
 * and its sprite, report names and sound. The member pointers let the same code work on any row,
 * so callers loop over the table or look up a row by kind instead of branching.
 */
#include "game/rewards/Currencies.h"

#include <algorithm>

#include "engine/core/Exception.h"
#include "game/rewards/GenericRewardData.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

// Coins were once called gems. Supplies were once called coins, and later golden cans. Analytics and sounds still use
// the old names.
constexpr Currency currencies[] = {
    {RewardKind::Coins, &UserData::CoinsCount, &GenericRewardData::CoinReward, "ui/coin", true, "GEMS", "coins",
     &SoundBase::gemCollected, true},
    {RewardKind::Supplies, &UserData::SuppliesCount, &GenericRewardData::SuppliesReward, "ui/supplies", false, "COINS",
     "golden_cans", &SoundBase::coinCollected, false},
};

std::span<const Currency> Currencies() { return currencies; }

const Currency* FindCurrency(RewardKind kind) {
    const auto found = std::ranges::find(currencies, kind, &Currency::Kind);
    return found == std::end(currencies) ? nullptr : found;
}

const Currency& CurrencyOf(RewardKind kind) {
    if (const Currency* currency = FindCurrency(kind)) return *currency;
    throw engine::Exception("this kind of reward isn't a currency");
}

int GenericRewardData::GetRewardCount() const {
    const auto isGiven = [this](const Currency& currency) { return currency.IsPrize && this->*currency.Given > 0; };
    // Each booster entry counts once, whatever its amount. For example, 50 coins, two entries in
    // Boosters and infinite lives give 1 + 2 + 0 + 1 = 4.
    return static_cast<int>(std::ranges::count_if(currencies, isGiven) + std::ssize(Boosters) +
                            std::ssize(InfiniteBoosters)) +
           (InfiniteLivesDuration > 0);
}

}  // namespace brisklane
