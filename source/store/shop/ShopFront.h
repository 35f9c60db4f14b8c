#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/interfaces/Store.h"
#include "meta_shell/HomeFeatures.h"

namespace brisklane {

// Opens the shop for lower layers, and makes offers open by themselves.
class ShopFront : public SceneSingleton<ShopFront>, public Shop, public HomePopups<HomeTurn::Offers> {
public:
    static void CreateObject() { Ensure("Shop"); }

    void OpenForCoins() override;
    void OfferAtLoss() override;
    bool OpenPending(const HomeArrival& arrival) override;

private:
    void Initialize() override;
};
BOOST_DESCRIBE_STRUCT(ShopFront, (Component), ())

}  // namespace brisklane
