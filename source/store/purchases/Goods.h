#pragma once

#include <optional>

#include "game/profile/PurchaseOrder.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

struct StoreIAPItem;

const StoreIAPItem* FindInCatalogue(const std::string& productId);
// For documents with an unknown product: "the catalogue has no product X; did you mean …?"
std::string DescribeMissingProduct(const std::string& productId);

PurchaseOrder OrderOf(const StoreIAPItem& pack);
// Fills in missing details from the current documents. Needed if the order was started on another device, or if this
// device has lost its record.
PurchaseOrder Completed(PurchaseOrder order);

// Gives the player the ordered goods. Returns `std::nullopt` if it is unknown what they are. `isTransferred` means that
// they come from other progress, which the player gave up for this one. If this progress already contains them because
// somebody else continued with it, the buyer only gets the season pass back.
std::optional<GrantedReward> GrantGoods(PurchaseOrder& order, bool isTransferred);
// Shows what else comes with a purchased product. Returns true if that already thanks the player.
bool FinishSale(const std::string& productId);

}  // namespace brisklane
