#pragma once

#include <string>

#include "game/rewards/GenericRewardData.h"

namespace brisklane {

struct StoreIAPItem;

// None when the catalogue lacks it.
const StoreIAPItem* FindInCatalogue(const std::string& productId);

// What a product of the catalogue gives, and under which name the reports know its sale: what was shown when its
// purchase was started.
struct Sale {
    static Sale Of(const StoreIAPItem& item);
    // What a pack of the shop holds by the catalogue.
    static Sale Shown(const StoreIAPItem& pack);

    std::string Id;  // empty for none
    GenericRewardData Reward;
};

// Before the purchase of a pack of the shop.
void NotePack(const StoreIAPItem& pack);
// The store's answer to a purchase that pays nothing yet: one of the product is still open, or this one is now.
void RefuseSale(const std::string& productId);
void DeferSale(const std::string& productId);
// Gives the player what was paid for; false when nobody knows what that is.
bool GrantSale(const StoreIAPItem& item, const std::string& orderId);
// The purchase has ended: the device's record of it has served.
void ForgetSale(const StoreIAPItem& item);

}  // namespace brisklane
