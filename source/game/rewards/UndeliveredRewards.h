#pragma once

#include <string>
#include <vector>

#include "game/profile/Saved.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// The reward of a tier or milestone. `Source` is its name in analytics.
struct EarnedReward {
    std::string Source;
    GenericRewardData Reward;
};
BOOST_DESCRIBE_STRUCT(EarnedReward, (), (Source, Reward))

struct UndeliveredReward {
    std::string Name;          // what the reward is for, as named by the event
    GenericRewardData Reward;  // the sum of everything in `Earned`
    std::vector<EarnedReward> Earned;
};
BOOST_DESCRIBE_STRUCT(UndeliveredReward, (), (Name, Reward, Earned))

// Rewards of an event that the player hasn't received yet, from rounds that are over. The profile stores them until the
// home screen shows them.
class UndeliveredRewards {
public:
    explicit constexpr UndeliveredRewards(const char* key) : key(key), list(key) {}

    bool IsEmpty() const { return list.Get().empty(); }
    void Add(UndeliveredReward reward);
    // Returns and removes all rewards, oldest first. Grant them in the same SaveTransaction.
    std::vector<UndeliveredReward> Take();

private:
    std::vector<UndeliveredReward> Read() const;

    const char* key;
    Saved<std::string> list;
};

}  // namespace brisklane
