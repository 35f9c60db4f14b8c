#pragma once

#include <vector>

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/SceneFile.h"
#include "game/config/records/StoreIAPData.h"
#include "game/texts/TextBrisklane.h"
#include "store/shop/PackContents.h"

namespace brisklane {

// One pack of the shop, coins alone or more, with its button.
class PackItem : public Component {
public:
    void Show(const StoreIAPItem& item);
    void UpdatePrice();
    // When a hidden pack is first shown, the button's own text comes up in place of the price.
    void Start() override { UpdatePrice(); }
    void OnPurchase();
    const StoreIAPItem& Pack() const { return pack; }
    const std::string& ProductId() const { return pack.ProductIDAndroid; }

    WeakRef<TextBrisklane> title, tag;  // the tag's parent is hidden for a pack without one
    WeakRef<Image> picture;
    WeakRef<Label> price;
    WeakRef<PackContents> contents;

private:
    StoreIAPItem pack;
};
BOOST_DESCRIBE_STRUCT(PackItem, (Component), (title, tag, picture, price, contents, OnPurchase))

// The coin packs and bundles of the catalogue: the same in the shop screen and in the shop over a level. Some wait
// behind the button for more.
class ShopPacks : public Component {
public:
    void PurchaseIAP(PackItem& item);
    void MoreOffersDelegate();

    std::string placement;  // for the reports
    // Whether its messages come over what is open, or wait for their turn.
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
