#pragma once

#include "game/BoostType.h"
#include "level_screens/IngameBasePopup.h"

namespace engine {
class Image;
}

namespace brisklane {

class TextBrisklane;

// Sells one kind of booster for gems, in three amounts, to whoever has none of it.
class BoostShop : public IngameBasePopup {
public:
    void SetBoost(BoostType kind);
    // One of the three offers, from 0 on.
    void BuyBoost(int place);

    Ref<TextBrisklane> title;
    Ref<TextBrisklane> description;
    Ref<Image> icon;
    // Each with a Count and a Price.
    std::vector<Ref<SceneObject>> offers;

private:
    struct Offer {
        int count;
        int price;
    };
    Offer OfferAt(std::size_t place) const;
    BoostType boostType = BoostType::None;
};
BOOST_DESCRIBE_STRUCT(BoostShop, (IngameBasePopup), (title, description, icon, offers, BuyBoost))

}  // namespace brisklane
