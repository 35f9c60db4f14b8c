#pragma once

#include "playtest/BoostInfo.h"

namespace brisklane {

// Sells a booster that the player has run out of, for gems and in three amounts.
class BoostShop : public BoostInfo {
public:
    void SetBoost(BoostType kind) override;
    // Buys an offer, numbered from 0.
    void BuyBoost(int place);

    // Each offer has a label Count and a label Price.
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
