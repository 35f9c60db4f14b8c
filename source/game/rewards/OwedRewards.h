#pragma once

#include <string>
#include <vector>

#include "game/profile/Saved.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// What one tier or milestone brings, under its name in reports.
struct EarnedReward {
    std::string Source;
    GenericRewardData Reward;
};
BOOST_DESCRIBE_STRUCT(EarnedReward, (), (Source, Reward))

struct OwedReward {
    std::string Name;          // what it is for, as its event says it
    GenericRewardData Reward;  // all that was earned
    std::vector<EarnedReward> Earned;
};
BOOST_DESCRIBE_STRUCT(OwedReward, (), (Name, Reward, Earned))

// What an event owes the player from rounds that are over. The profile keeps it until the home screen shows it.
class OwedRewards {
public:
    explicit constexpr OwedRewards(const char* key) : key(key), list(key) {}

    bool IsEmpty() const { return list.Get().empty(); }
    void Add(OwedReward reward);
    // All of it, in the order in which it was earned. Whoever takes it grants it under the same SaveTransaction.
    std::vector<OwedReward> Take();

private:
    std::vector<OwedReward> Read() const;

    const char* key;
    Saved<std::string> list;
};

}  // namespace brisklane
