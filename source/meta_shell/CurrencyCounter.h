#pragma once

#include <functional>

#include "engine/scene/SceneObject.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

constexpr float iconInterval = 0.1f;  // seconds between the icons that fly to the top bar

// Shows in the top bar how much of a currency the player owns, without rewards that are still on their way here.
class CurrencyCounter : public engine::Component {
public:
    // Lets icons fly from an object to the counter, for an amount that the player already owns. The number rises with
    // each landing. `landed` is called once, after the last landing, or at once if nothing flies. The icons are created
    // below `parent`, or below the counter.
    void Collect(const RewardItem& given, const engine::SceneObject& from, std::function<void()> landed,
                 engine::SceneObject* parent = nullptr);

    RewardKind currency = RewardKind::Coins;
    engine::WeakRef<engine::Label> count;

    void LateUpdate() override;
};
BOOST_DESCRIBE_STRUCT(CurrencyCounter, (engine::Component), (currency, count))

}  // namespace brisklane
