#pragma once

#include <string>
#include <vector>

#include "game/profile/DataContainer.h"
#include "game/profile/PurchaseOrder.h"

namespace brisklane {

// Which orders of the phone's store the player already has the goods of: the store may tell of one again.
namespace DeliveredOrders {

bool Has(const std::string& orderId);
// Whether it's this progress that got the goods, and not another one that was played on the device.
bool AreGoodsHere(const std::string& orderId);
// In the profile, so that it is saved with the goods.
void Add(const PurchaseOrder& order);
// The device remembers it also after another account's profile has come: in the preferences, from their next save on.
void AddOnDevice(const std::string& orderId);

// The player keeps this progress and gives another one up. What was paid for there still belongs to the player.
void BringFrom(const DataContainer& givenUp);
// The paid orders that BringFrom has found: their goods are still to be given, until Add notes them.
std::vector<PurchaseOrder> Brought();

}  // namespace DeliveredOrders

}  // namespace brisklane
