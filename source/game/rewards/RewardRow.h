#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/SceneObject.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

class RewardRow : public engine::Component {
public:
    // `boosterCount` is the format for numbers of boosters.
    void Show(const RewardItem& item, std::string_view boosterCount = "{0}");
    void SetLocked(bool locked) { bonus->SetActive(locked); }
    const RewardItem& Item() const { return item; }

    engine::WeakRef<engine::Image> icon;
    engine::WeakRef<engine::Label> amount;
    // Shown on rewards that end after a time.
    engine::WeakRef<engine::SceneObject> clock;
    engine::WeakRef<engine::SceneObject> bonus;

private:
    RewardItem item;
};
BOOST_DESCRIBE_STRUCT(RewardRow, (engine::Component), (icon, amount, clock, bonus))

}  // namespace brisklane
