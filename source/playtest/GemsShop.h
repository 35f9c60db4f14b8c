#pragma once

#include "level_screens/IngameBasePopup.h"

namespace brisklane {

// Fills the purse of a trial. Nobody pays there: a price only tells what such a pack is worth.
class GemsShop : public IngameBasePopup {
public:
    static void Open();
    // Gives one of the purse's packs, numbered from 0.
    void Buy(int place);
    void TakeGift();

    // The packs, each with a label Count and a label Price.
    std::vector<WeakRef<SceneObject>> offers;
    WeakRef<Label> gift;

    void Enabled() override;

private:
    void Give(int gems);
};
BOOST_DESCRIBE_STRUCT(GemsShop, (IngameBasePopup), (offers, gift, Buy, TakeGift))

// Shows the gems that have come.
class Reward : public IngameBasePopup {
public:
    static void Open(int gems);

    WeakRef<Label> count;
};
BOOST_DESCRIBE_STRUCT(Reward, (IngameBasePopup), (count))

}  // namespace brisklane
