#pragma once

#include <string>
#include <vector>

#include "game/profile/PurchaseOrder.h"

namespace brisklane {

// The orders that were begun on this device and have not come to their end: asked for, or paid and not delivered yet.
// On the disk, so that one that is paid after a restart still brings what was shown.
namespace OpenOrders {

// Just before the store is asked. It has one unpaid order of a product at most.
void Ask(const PurchaseOrder& order);
// The order will never be paid.
void Drop(const std::string& productId);
// The product's unpaid order is paid, and has this id from now on. If none was begun here, an order is kept of which
// only these two are known.
void Pay(const std::string& productId, const std::string& orderId);
std::vector<PurchaseOrder> Paid();
// The player has the goods of the order.
void Close(const std::string& orderId);

}  // namespace OpenOrders

}  // namespace brisklane
