#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/SceneObject.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

// One thing of a reward on the screen: its picture, and how much of it there is.
class RewardRow : public engine::Component {
public:
    // `boosterCount` is how a number of boosters is written.
    void Show(const RewardItem& item, std::string_view boosterCount = "{0}");
    // Marks what the player still has to earn.
    void SetLocked(bool locked) { bonus->SetActive(locked); }
    const RewardItem& Item() const { return item; }

    engine::WeakRef<engine::Image> icon;
    engine::WeakRef<engine::Label> amount;
    // Seen on the picture of a reward that lasts for a time.
    engine::WeakRef<engine::SceneObject> clock;
    engine::WeakRef<engine::SceneObject> bonus;

private:
    RewardItem item;
};
BOOST_DESCRIBE_STRUCT(RewardRow, (engine::Component), (icon, amount, clock, bonus))

}  // namespace brisklane
