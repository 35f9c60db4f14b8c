#pragma once

#include <string>

namespace brisklane {

// Which orders of the phone's store the player already has the goods of: the store may tell of one again.
namespace DeliveredOrders {

bool Has(const std::string& orderId);
// In the profile, so that it is saved with the goods.
void Add(const std::string& orderId);
// The device remembers it also after another account's profile has come: in the preferences, from their next save on.
void AddOnDevice(const std::string& orderId);

}  // namespace DeliveredOrders

}  // namespace brisklane
