#pragma once

#include <functional>

#include "engine/scene/SceneObject.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

// How much of one currency the player owns and has seen arrive, in the top bar. What is won flies here.
class CurrencyCounter : public engine::Component {
public:
    // Flies what the player has got already from an object's place: the number counts up with each landing. `landed` is
    // called once, with the last one; at once when there is nothing to fly. The icons stand below `parent`, or below
    // the counter.
    void Collect(const RewardItem& given, const engine::SceneObject& from, std::function<void()> landed,
                 engine::SceneObject* parent = nullptr);

    RewardKind currency = RewardKind::Coins;
    engine::WeakRef<engine::Label> count;

    void LateUpdate() override;
};
BOOST_DESCRIBE_STRUCT(CurrencyCounter, (engine::Component), (currency, count))

}  // namespace brisklane
