#pragma once

#include <memory>
#include <vector>

#include "game/rewards/GrantReward.h"

namespace brisklane {

// A reward that is the player's already, but that a popup has still to bring: the counters leave it out until then.
class WaitingReward {
public:
    WaitingReward() = default;
    explicit WaitingReward(const GrantedReward& reward);
    // Its popup has come.
    void Show();
    // It flies to the counters.
    void End();

    // How much of a currency is still to come.
    static int Sum(RewardKind currency);

private:
    struct State {
        GrantedReward reward;
        bool isShown = false;
    };
    static std::vector<std::weak_ptr<const State>> all;  // a popup that leaves takes its state along

    std::shared_ptr<State> state;
};

}  // namespace brisklane
