/*
 * Remembers the ids of delivered orders in two lists of the same form, one in the profile and one
 * in the device's preferences. An order counts as delivered if either list has it.
 */
#include "store/purchases/DeliveredOrders.h"

#include <algorithm>
#include <boost/algorithm/string/join.hpp>

#include "engine/data/Preferences.h"
#include "game/profile/SavedList.h"

namespace brisklane::DeliveredOrders {
namespace {

constexpr const char* key = "DeliveredOrders";
// The store tells again only of the latest ones.
constexpr std::size_t mostKept = 50;

Saved<std::string> inProfile{key};

bool Contains(const std::string& list, const std::string& orderId) {
    return std::ranges::count(SplitList(list), orderId) > 0;
}

std::string With(const std::string& list, const std::string& orderId) {
    std::vector<std::string> ids = SplitList(list);
    ids.push_back(orderId);
    // Drops the oldest id, which is at the front: with 50 ids kept, the 51st pushes out the first.
    if (ids.size() > mostKept) ids.erase(ids.begin());
    return boost::join(ids, ",");
}

}  // namespace

bool Has(const std::string& orderId) {
    return Contains(inProfile, orderId) || Contains(engine::Preferences::GetText(key), orderId);
}

// Doesn't look for duplicates, so call `Has` first. A repeated id would push out an older one.
void Add(const std::string& orderId) { inProfile = With(inProfile, orderId); }

void AddOnDevice(const std::string& orderId) {
    const std::string list = engine::Preferences::GetText(key);
    if (!Contains(list, orderId)) engine::Preferences::SetText(key, With(list, orderId));
}

}  // namespace brisklane::DeliveredOrders
