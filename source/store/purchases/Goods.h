#pragma once

#include <optional>

#include "game/profile/PurchaseOrder.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

struct StoreIAPItem;

// None when the catalogue lacks it.
const StoreIAPItem* FindInCatalogue(const std::string& productId);

// A pack of the shop as the catalogue has it.
PurchaseOrder OrderOf(const StoreIAPItem& pack);
// The order with what the documents tell now of its product, where nobody remembers what was shown: it was begun on
// another device, or this one has lost its records.
PurchaseOrder Completed(PurchaseOrder order);

// Gives the player what was ordered; none when nobody knows what that is. `isBrought`: the player had it before, in a
// progress that was given up for this one.
std::optional<GrantedReward> GiveGoods(PurchaseOrder& order, bool isBrought);
// Shows what else comes with a product that was bought. Returns true if that thanks the player.
bool FinishSale(const std::string& productId);

}  // namespace brisklane
