#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "engine/scene/SceneFile.h"
#include "store/shop/PackItem.h"

namespace brisklane {

// The coin packs and bundles of the catalogue: the same in the shop screen and in the shop over a level. Some wait
// behind the button for more.
class ShopPacks : public Component {
public:
    void PurchaseIAP(PackItem& item);
    void MoreOffersDelegate();

    std::string placement;  // for the reports
    // Whether its messages come over what is open, or wait for their turn.
    bool isPopup = false;
    Ref<SceneObject> coins, moreCoins, bundles, moreBundles;
    Ref<SceneObject> moreOffers;
    Template coinPack, bundle;
    int shownCoins = 3;
    int shownBundles = 1;

    void Start() override;

private:
    void Fill(eStoreIAPItemType type, const Template& card, int shown, SceneObject& first, SceneObject& rest);
    void UpdatePrices();

    std::vector<Ref<PackItem>> items;
};
BOOST_DESCRIBE_STRUCT(ShopPacks, (Component),
                      (placement, isPopup, coins, moreCoins, bundles, moreBundles, moreOffers, coinPack, bundle,
                       shownCoins, shownBundles, MoreOffersDelegate))

}  // namespace brisklane
