#pragma once

#include <string>
#include <vector>

#include "game/profile/DataContainer.h"
#include "game/profile/PurchaseOrder.h"

namespace brisklane {

// Remembers which orders the player has received, because the app store may report an order more than once.
namespace DeliveredOrders {

bool Has(const std::string& orderId);
// True if the current profile has received the goods. `Has` is also true if a different profile on this device has.
bool IsInProfile(const std::string& orderId);
// True if this progress contains the goods, but somebody else continued with it. If the buyer returns to this progress,
// don't deliver them again.
bool BelongsToOthers(const std::string& orderId);
// Stores the order in the profile, so that it's saved together with the goods. Only keeps the ids of older orders, and
// forgets the oldest.
void Add(const PurchaseOrder& order);
// Shortens a profile from an earlier release, which kept all orders in full. The game server refuses large profiles.
void KeepSmall();
// Stores the order in the preferences, so that the device still knows it after a change of account. The preferences are
// saved later.
void AddOnDevice(const std::string& orderId);

// Call this when the player keeps one profile and discards the other. The player still gets the goods of the latest
// 100 orders in the discarded one.
void TransferFrom(const DataContainer& discarded);
// Call this when somebody else continues with this progress. The buyer has kept the purchases in another account, and
// may return.
void Forget();
// Returns the paid orders that `TransferFrom` has found. `Add` removes them when their goods have been delivered.
std::vector<PurchaseOrder> Transferred();

}  // namespace DeliveredOrders

}  // namespace brisklane
