#pragma once

#include <string>

#include "game/rewards/GenericRewardData.h"

namespace brisklane {

struct StoreIAPItem;

// None when the catalogue lacks it.
const StoreIAPItem* FindInCatalogue(const std::string& productId);

// What a product of the catalogue gives now, and under which name the reports know its sale. Offers and street sales
// give what was shown when their purchase was started.
struct Sale {
    static Sale Of(const StoreIAPItem& item);

    std::string Id;  // empty for none
    GenericRewardData Reward;
};

// Gives the player what was paid for; false when nobody knows what that is.
bool GrantSale(const StoreIAPItem& item, const std::string& orderId);
// The purchase has ended: the device's record of it has served.
void ForgetSale(const StoreIAPItem& item);

}  // namespace brisklane
