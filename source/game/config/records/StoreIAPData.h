/*
 * Describes the packs that the store sells for real money. StoreIAPData lists the items, and each
 * item joins its product ids for Android and iOS with an internal id, its texts and what the buyer
 * gets. The contents have two forms side by side: typed quantities in ItemContent and a general
 * reward in ComboRewardData.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string>
#include <vector>

#include "game/rewards/GenericRewardData.h"
#include "sdk/PurchaseService.h"

namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(eStoreIAPContentType, NONE, GEMS, GAME_ITEMS, BOOSTERS)
BOOST_DEFINE_ENUM_CLASS(eStoreIAPItemType, NONE, GEMS_PACK, COMBO_PACK, OFFER_PACK, BATTLE_PASS_PACK)

struct StoreItemContent {
    eStoreIAPContentType ContentType = eStoreIAPContentType::NONE;
    int Quantity = 0;
};
BOOST_DESCRIBE_STRUCT(StoreItemContent, (), (ContentType, Quantity))

struct StoreIAPItem {
    std::string ProductIDAndroid;
    std::string ProductIDIos;
    std::string InternalProductId;
    // Both "4.99" and "$4.99" are valid, so code that needs a number must first allow for the
    // sign.
    std::string DefaultPrice;  // in dollars, with or without "$"
    eStoreProductType ProductType = eStoreProductType::Consumable;
    std::string TitleStringId;
    eStoreIAPItemType PackType = eStoreIAPItemType::NONE;
    std::vector<StoreItemContent> ItemContent;
    GenericRewardData ComboRewardData;
    std::string PackTag;  // text id of the banner
    std::string AddressableKey;
};
BOOST_DESCRIBE_STRUCT(StoreIAPItem, (),
                      (ProductIDAndroid, ProductIDIos, InternalProductId, DefaultPrice, ProductType, TitleStringId,
                       PackType, ItemContent, ComboRewardData, PackTag, AddressableKey))

struct StoreIAPData {
    std::vector<StoreIAPItem> IAPItemsList;
    float StarterPackDuration = 0;
};
BOOST_DESCRIBE_STRUCT(StoreIAPData, (), (IAPItemsList, StarterPackDuration))

}  // namespace brisklane
