#include "game/rewards/GrantReward.h"

#include "game/boosters/InfiniteBoosterManager.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/utilities/Utility.h"

namespace brisklane {

namespace {

const BoosterData* FindBooster(BoostType type) {
    return LoadedGameConfigurations::Instance().boosterConfig->Find(type);
}

void Grant(const RewardItem& item) {
    UserData& player = LocalDataManager::Instance().UserData;
    switch (item.Kind) {
        case RewardKind::Coins:
            player.AddCoins(item.Amount, true);
            break;
        case RewardKind::InfiniteLives:
            player.AddInfinteLives(item.Amount);
            if (LivesManager::Instance()) LivesManager::Instance()->AddInfinityLives();
            break;
        case RewardKind::InfiniteBoosters:
            InfiniteBoosterManager::AddBooster(item.Booster, item.Amount);
            break;
        case RewardKind::Boosters:
            player.AddBooster(item.Booster, item.Amount);
            break;
        case RewardKind::Supplies:
            player.AddSupplies(item.Amount, true);
            break;
    }
}

}  // namespace

std::string RewardItem::Picture() const {
    switch (Kind) {
        case RewardKind::Coins:
            return "ui/coin";
        case RewardKind::InfiniteLives:
            return "ui/heart";
        case RewardKind::Supplies:
            return "ui/supplies";
        default:
            return FindBooster(Booster)->SpritePathPreGame;
    }
}

std::string RewardItem::AmountText() const {
    return Lasts() ? Utility::FormatTimeToRound(Amount) : std::to_string(Amount);
}

std::vector<RewardItem> RewardItems(const GenericRewardData& reward) {
    std::vector<RewardItem> items{{RewardKind::Coins, reward.CoinReward},
                                  {RewardKind::InfiniteLives, reward.InfiniteLivesDuration}};
    for (const auto& [type, duration] : reward.InfiniteBoosters)
        if (FindBooster(type)) items.push_back({RewardKind::InfiniteBoosters, duration, type});
    for (const auto& [type, count] : reward.Boosters)
        if (FindBooster(type)) items.push_back({RewardKind::Boosters, count, type});
    items.push_back({RewardKind::Supplies, reward.SuppliesReward});
    std::erase_if(items, [](const RewardItem& item) { return item.Amount <= 0; });
    return items;
}

void GrantReward(const GenericRewardData& reward) {
    const SavedTogether whole;
    for (const RewardItem& item : RewardItems(reward)) Grant(item);
}

}  // namespace brisklane
