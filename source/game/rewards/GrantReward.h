#pragma once

#include <string>
#include <vector>

#include "game/rewards/Awaited.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

struct RewardItem {
    RewardKind Kind = RewardKind::Coins;
    int Amount = 0;  // seconds of what is infinite
    BoostType Booster = BoostType::None;
    // What of it the player has still to see arrive, if it was given and is a currency.
    brisklane::Awaited Awaited = {};

    // Whether it ends after a time.
    bool Lasts() const { return Kind == RewardKind::InfiniteLives || Kind == RewardKind::InfiniteBoosters; }
    bool IsMoreOf(const RewardItem& other) const { return Kind == other.Kind && Booster == other.Booster; }
    // Whether lists of rewards tell it.
    bool IsPrize() const;
    std::string Picture() const;
    // "250" or "15m".
    std::string AmountText() const;
};

// What a reward really holds, in the order in which it is granted and shown. Boosters that the game doesn't know, and
// amounts of 0 or less, are left out.
std::vector<RewardItem> RewardItems(const GenericRewardData& reward);

// "Coin" or a booster's name, as services call them. What only a newer game may know is left out.
void AddNamed(GenericRewardData& reward, const std::string& name, int count);

// What the player has been given, for the screens that show it. Only GrantReward fills one.
class GrantedReward {
public:
    GrantedReward() = default;
    const std::vector<RewardItem>& Items() const { return items; }
    bool IsEmpty() const { return items.empty(); }
    // An amount of 0 when it holds none.
    RewardItem Of(RewardKind currency) const;
    void Add(const GrantedReward& more);

private:
    friend GrantedReward GrantReward(const GenericRewardData& reward);
    std::vector<RewardItem> items;
};

// Gives a reward to the player: the one way for all rooms. It is on the disk when this returns, whole, and then the
// screens may show it. What the reward costs, or what earned it, is changed under the same SaveTransaction. The
// counters leave it out as long as somebody keeps the answer, up to the landing of what it sends flying.
GrantedReward GrantReward(const GenericRewardData& reward);

}  // namespace brisklane
