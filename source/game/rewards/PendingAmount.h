#pragma once

#include <memory>
#include <vector>

#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// An amount that the player already owns, but that hasn't reached its counter on the screen yet. Counters leave it out
// until then. Copies share the same amount. When the last copy is destroyed, for example with its popup or scene, the
// counters show everything.
class PendingAmount {
public:
    PendingAmount() = default;
    PendingAmount(RewardKind currency, int amount);
    void Land(int amount) const;
    void TakeOver(const PendingAmount& other) const;

    static int Sum(RewardKind currency);
    // Makes all counters show the full amount at once, even if rewards are still flying.
    static void LandAll();

private:
    struct Count {
        RewardKind currency;
        int left;
    };
    static std::vector<std::weak_ptr<Count>> all;

    std::shared_ptr<Count> count;
};

}  // namespace brisklane
