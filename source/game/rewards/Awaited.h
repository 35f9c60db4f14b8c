#pragma once

#include <memory>
#include <vector>

#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// What the player owns already, but has still to see arrive: the counters leave it out until then. All copies share one
// count. When the last of them goes, with a popup that was closed or a scene that was left, nothing of it is awaited.
class Awaited {
public:
    Awaited() = default;
    Awaited(RewardKind currency, int amount);
    void Land(int amount) const;
    // Awaits what `other` has awaited, too.
    void TakeOver(const Awaited& other) const;

    static int Sum(RewardKind currency);
    // Nothing is awaited any more, whatever still flies.
    static void CountAll();

private:
    struct Count {
        RewardKind currency;
        int left;
    };
    static std::vector<std::weak_ptr<Count>> all;

    std::shared_ptr<Count> count;
};

}  // namespace brisklane
