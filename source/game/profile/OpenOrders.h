#pragma once

#include <string>
#include <vector>

#include "game/profile/PurchaseOrder.h"

namespace brisklane {

// Orders that were started on this device and aren't finished, because they haven't been paid or delivered. Saved on
// disk, so that an order paid after a restart still delivers what the player was shown.
namespace OpenOrders {

// Call this just before ordering from the store. Each product can have only one unpaid order.
void Add(const PurchaseOrder& order);
void Remove(const std::string& productId);
// Marks the product's unpaid order as paid and sets its id. If this device has no such order, adds one that contains
// only the product and the id.
void MarkPaid(const std::string& productId, const std::string& orderId);
// Returns the paid orders whose goods belong to the progress on this device.
std::vector<PurchaseOrder> Paid();
// Removes an order whose goods the player has received.
void Close(const std::string& orderId);
// Gives the open orders of one account to another. An empty id stands for the owner of the progress on this device.
void ChangeBuyer(const std::string& from, const std::string& to);
// Deletes all preferences except orders with a `Buyer`, because those belong to other players.
void DeleteOtherPreferences();

}  // namespace OpenOrders

}  // namespace brisklane
