#pragma once

#include "level_screens/IngameBasePopup.h"

namespace brisklane {

// Gives a playtest's player more gems. They are free: the prices only show what a pack would cost in the game.
class GemsShop : public IngameBasePopup {
public:
    static void Open();
    // Adds a pack from `InitScript::gemsProducts`, numbered from 0.
    void Buy(int place);
    void TakeGift();

    // Each pack has a label Count and a label Price.
    std::vector<WeakRef<SceneObject>> offers;
    WeakRef<Label> gift;

    void Enabled() override;

private:
    void Give(int gems);
};
BOOST_DESCRIBE_STRUCT(GemsShop, (IngameBasePopup), (offers, gift, Buy, TakeGift))

class Reward : public IngameBasePopup {
public:
    static void Open(int gems);

    WeakRef<Label> count;
};
BOOST_DESCRIBE_STRUCT(Reward, (IngameBasePopup), (count))

}  // namespace brisklane
