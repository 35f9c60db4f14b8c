#pragma once

#include "playtest/BoostInfo.h"

namespace brisklane {

// Sells one kind of booster for gems, in three amounts, to whoever has none of it.
class BoostShop : public BoostInfo {
public:
    void SetBoost(BoostType kind) override;
    // Buys one of the three offers, numbered from 0.
    void BuyBoost(int place);

    // The offers, each with a label Count and a label Price.
    std::vector<WeakRef<SceneObject>> offers;

private:
    struct Offer {
        int count;
        int price;
    };
    Offer OfferAt(std::size_t place) const;
    BoostType boostType = BoostType::None;
};
BOOST_DESCRIBE_STRUCT(BoostShop, (BoostInfo), (offers, BuyBoost))

}  // namespace brisklane
