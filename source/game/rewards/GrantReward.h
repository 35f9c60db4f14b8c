#pragma once

#include <string>
#include <vector>

#include "game/rewards/GenericRewardData.h"
#include "game/rewards/PendingAmount.h"

namespace brisklane {

struct RewardItem {
    RewardKind Kind = RewardKind::Coins;
    int Amount = 0;  // in seconds for infinite lives and boosters
    BoostType Booster = BoostType::None;
    // The amount that hasn't reached its counter yet. Only set for currencies that have been granted.
    brisklane::PendingAmount PendingAmount = {};

    bool IsTimeLimited() const { return Kind == RewardKind::InfiniteLives || Kind == RewardKind::InfiniteBoosters; }
    bool IsSameKind(const RewardItem& other) const { return Kind == other.Kind && Booster == other.Booster; }
    // True if lists of rewards show the item.
    bool IsPrize() const;
    std::string SpritePath() const;
    // For example "250" or "15m".
    std::string AmountText() const;
};

// Returns the items of a reward in the order in which they are granted and shown. Leaves out unknown boosters and
// amounts of 0 or less.
std::vector<RewardItem> RewardItems(const GenericRewardData& reward);

// Adds coins (if `name` is "Coin") or a booster. The names come from the game server. Ignores unknown names, because
// the server may be newer than the game.
void AddNamed(GenericRewardData& reward, const std::string& name, int count);

// A reward that the player has received, for the screens that show it. Only `GrantReward` can create a non-empty one.
class GrantedReward {
public:
    GrantedReward() = default;
    const std::vector<RewardItem>& Items() const { return items; }
    bool IsEmpty() const { return items.empty(); }
    // Returns an amount of 0 if the reward doesn't contain this currency.
    RewardItem Of(RewardKind currency) const;
    void Add(const GrantedReward& more);

private:
    friend GrantedReward GrantReward(const GenericRewardData& reward);
    std::vector<RewardItem> items;
};

// Gives a reward to the player and saves the profile. Use this function for all rewards, and show the reward
// afterwards. If the player pays for it or can earn it only once, store that in the same SaveTransaction. The counters
// leave out new coins and supplies until they have landed, or until the result is destroyed.
GrantedReward GrantReward(const GenericRewardData& reward);

}  // namespace brisklane
