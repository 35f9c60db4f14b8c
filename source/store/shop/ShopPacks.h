#pragma once

#include <vector>

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/SceneFile.h"
#include "game/config/records/StoreIAPData.h"
#include "game/texts/TextBrisklane.h"
#include "store/shop/PackContents.h"

namespace brisklane {

class PackItem : public Component {
public:
    void Show(const StoreIAPItem& item);
    void UpdatePrice();
    // Set the price again, because the button's own text replaces it when a hidden pack first appears.
    void Start() override { UpdatePrice(); }
    void OnPurchase();
    const StoreIAPItem& Pack() const { return pack; }
    const std::string& ProductId() const { return pack.ProductIDAndroid; }

    WeakRef<TextBrisklane> title, tag;
    WeakRef<Image> picture;
    WeakRef<Label> price;
    WeakRef<PackContents> contents;

private:
    StoreIAPItem pack;
};
BOOST_DESCRIBE_STRUCT(PackItem, (Component), (title, tag, picture, price, contents, OnPurchase))

// The catalogue's coin packs and bundles, used by the shop screen and by the shop in a level. Some of them are hidden
// until the player taps the button for more.
class ShopPacks : public Component {
public:
    void PurchaseIAP(PackItem& item);
    void MoreOffersDelegate();

    std::string placement;  // used in reports
    // If true, messages open above the current popup; otherwise, they wait for their turn.
    bool isPopup = false;
    WeakRef<SceneObject> coins, moreCoins, bundles, moreBundles;
    WeakRef<SceneObject> moreOffers;
    Template coinPack, bundle;
    int shownCoins = 3;
    int shownBundles = 1;

    void Start() override;

private:
    void Fill(eStoreIAPItemType type, const Template& card, int shown, SceneObject& first, SceneObject& rest);
    void UpdatePrices();

    std::vector<WeakRef<PackItem>> items;
};
BOOST_DESCRIBE_STRUCT(ShopPacks, (Component),
                      (placement, isPopup, coins, moreCoins, bundles, moreBundles, moreOffers, coinPack, bundle,
                       shownCoins, shownBundles, MoreOffersDelegate))

}  // namespace brisklane
