/*
 * Turns reward data into a sorted list of items and credits them to the player. GrantReward builds
 * the list with RewardItems, passes each item to Grant, and returns the list for the screens to
 * show. Grant also attaches a PendingAmount to currency items, which is why it changes the item it
 * is given.
 */
#include "game/rewards/GrantReward.h"

#include <algorithm>

#include "game/boosters/InfiniteBoosterManager.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/Currencies.h"
#include "game/texts/NumberText.h"
#include "game/utilities/Utility.h"

namespace brisklane {

namespace {

const BoosterData* FindBooster(BoostType type) {
    return LoadedGameConfigurations::Instance().boosterConfig->Find(type);
}

void Grant(RewardItem& item) {
    UserData& player = Player();
    switch (item.Kind) {
        case RewardKind::InfiniteLives:
            player.AddInfinteLives(item.Amount);
            // The manager may not exist at this point. The profile has received the lives either
            // way.
            if (LivesManager::Instance()) Lives().AddInfinityLives();
            break;
        case RewardKind::InfiniteBoosters:
            InfiniteBoosterManager::AddBooster(item.Booster, item.Amount);
            player.BoosterCountUpdate(item.Booster, false);
            break;
        case RewardKind::Boosters:
            player.AddBooster(item.Booster, item.Amount);
            break;
        // Coins and supplies end up here. CurrencyOf throws for a kind without a row in the table,
        // so a new kind that isn't a currency needs its own case.
        default:
            (player.*CurrencyOf(item.Kind).Owned).Add(item.Amount);
            item.PendingAmount = PendingAmount(item.Kind, item.Amount);
    }
}

}  // namespace

std::string RewardItem::SpritePath() const {
    if (const Currency* currency = FindCurrency(Kind)) return currency->SpritePath;
    // A booster must be known to the configuration here. RewardItems ensures that for the items it
    // returns.
    return Kind == RewardKind::InfiniteLives ? "ui/heart" : FindBooster(Booster)->SpritePathPreGame;
}

bool RewardItem::IsPrize() const {
    const Currency* currency = FindCurrency(Kind);
    return !currency || currency->IsPrize;
}

std::string RewardItem::AmountText() const {
    return IsTimeLimited() ? Utility::FormatTimeToRound(Amount) : NumberText(Amount);
}

std::vector<RewardItem> RewardItems(const GenericRewardData& reward) {
    // Lives and currencies go in even with an amount of 0, because the erase below drops such
    // items.
    std::vector<RewardItem> items{{RewardKind::InfiniteLives, reward.InfiniteLivesDuration}};
    for (const Currency& currency : Currencies()) items.push_back({currency.Kind, reward.*currency.Given});
    for (const auto& [type, duration] : reward.InfiniteBoosters)
        if (FindBooster(type)) items.push_back({RewardKind::InfiniteBoosters, duration, type});
    for (const auto& [type, count] : reward.Boosters)
        if (FindBooster(type)) items.push_back({RewardKind::Boosters, count, type});
    std::erase_if(items, [](const RewardItem& item) { return item.Amount <= 0; });
    // Sorts by the order of the RewardKind enumerators. The sort is stable, so boosters of the
    // same kind keep their order from the reward data.
    std::ranges::stable_sort(items, {}, &RewardItem::Kind);
    return items;
}

void AddNamed(GenericRewardData& reward, const std::string& name, int count) {
    if (name == "Coin") {
        reward.CoinReward += count;
        return;
    }
    try {
        // For an unknown name, the conversion throws before push_back runs, so the reward stays
        // unchanged.
        reward.Boosters.push_back({GetBoostTypeFromStr(name), count});
    } catch (const FormatException& unknown) {
        LogWarning("Reward: {}", unknown.what());
    }
}

RewardItem GrantedReward::Of(RewardKind currency) const {
    const auto found = std::ranges::find(items, currency, &RewardItem::Kind);
    // The copy shares its pending amount with the item in the list, so landing one lands both.
    return found == items.end() ? RewardItem{currency} : *found;
}

void GrantedReward::Add(const GrantedReward& more) {
    for (const RewardItem& item : more.items) {
        const auto same = std::ranges::find_if(items, [&](const RewardItem& one) { return item.IsSameKind(one); });
        if (same == items.end()) {
            items.push_back(item);
        } else {
            same->Amount += item.Amount;
            // Merging 100 coins into 250 gives one item of 350. The pending part moves over as
            // well, which sets the count shared with `more` to 0, although `more` is const.
            same->PendingAmount.TakeOver(item.PendingAmount);
        }
    }
}

GrantedReward GrantReward(const GenericRewardData& reward) {
    // Stays open until the function returns, so that all items belong to one transaction.
    const SaveTransaction whole;
    GrantedReward given;
    given.items = RewardItems(reward);
    for (RewardItem& item : given.items) Grant(item);
    return given;
}

}  // namespace brisklane
