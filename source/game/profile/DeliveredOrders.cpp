#include "game/profile/DeliveredOrders.h"

#include <algorithm>
#include <boost/algorithm/string/join.hpp>

#include "engine/data/Preferences.h"
#include "game/profile/SavedList.h"

namespace brisklane::DeliveredOrders {
namespace {

constexpr const char* key = "DeliveredOrders";
constexpr const char* broughtKey = "BroughtOrders";
// The store tells again only of the latest ones.
constexpr std::size_t mostKept = 50;

Saved<std::string> inProfile{key};
SavedList brought{broughtKey};

// In the profile, the product stands behind the order.
std::string Entry(const PurchaseItem& order) { return order.TransactionId + "=" + order.ProductId; }

PurchaseItem ReadEntry(const std::string& entry) {
    const std::size_t end = std::min(entry.rfind('='), entry.size());
    return {entry.substr(std::min(end + 1, entry.size())), entry.substr(0, end)};
}

bool Contains(const std::string& list, const std::string& orderId) {
    return std::ranges::any_of(SplitList(list), [&orderId](const std::string& entry) {
        return entry == orderId || ReadEntry(entry).TransactionId == orderId;
    });
}

std::string With(const std::string& list, const std::string& entry) {
    std::vector<std::string> entries = SplitList(list);
    entries.push_back(entry);
    if (entries.size() > mostKept) entries.erase(entries.begin());
    return boost::join(entries, ",");
}

}  // namespace

bool Has(const std::string& orderId) {
    return AreGoodsHere(orderId) || Contains(engine::Preferences::GetText(key), orderId);
}

bool AreGoodsHere(const std::string& orderId) { return Contains(inProfile, orderId); }

void Add(const PurchaseItem& order) {
    inProfile = With(inProfile, Entry(order));
    brought.Remove(Entry(order));
}

void AddOnDevice(const std::string& orderId) {
    const std::string list = engine::Preferences::GetText(key);
    if (!Contains(list, orderId)) engine::Preferences::SetText(key, With(list, orderId));
}

void BringFrom(const DataContainer& givenUp) {
    for (const char* list : {key, broughtKey}) {
        for (const std::string& entry : SplitList(givenUp.GetValue(list).value_or(""))) {
            const PurchaseItem order = ReadEntry(entry);
            if (!order.ProductId.empty() && !AreGoodsHere(order.TransactionId) && !brought.Contains(entry))
                brought.Add(entry);
        }
    }
}

std::vector<PurchaseItem> Brought() {
    std::vector<PurchaseItem> orders;
    for (const std::string& entry : brought.Items()) orders.push_back(ReadEntry(entry));
    return orders;
}

}  // namespace brisklane::DeliveredOrders
