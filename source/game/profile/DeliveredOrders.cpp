/*
 * Keeps three lists in the profile: orders whose goods were delivered, orders still to bring over
 * from a discarded profile, and ids that belong to other players. A fourth list, in the
 * preferences, only holds ids. `TransferFrom` queues the orders that the current profile lacks,
 * and `Add` takes an order out of the queue when it records it as delivered. `Forget` turns the
 * delivered orders into ids of other players. Each change reads a whole list, edits it and writes
 * it back.
 */
#include "game/profile/DeliveredOrders.h"

#include <algorithm>
#include <boost/algorithm/string/join.hpp>
#include <set>

#include "engine/core/Records.h"
#include "engine/data/Preferences.h"
#include "game/profile/SavedList.h"
#include "game/profile/SavedRecord.h"

RECORD_JSON(std::vector<brisklane::PurchaseOrder>)

namespace brisklane::DeliveredOrders {
namespace {

using namespace engine;

constexpr const char* deviceKey = "DeliveredOrders";
// The app store only repeats the latest orders.
constexpr std::size_t maxOnDevice = 50;
// The game server refuses large profiles. An order needs 400 bytes and more, and without its goods 70 bytes.
constexpr std::size_t maxWithGoods = 100, maxDelivered = 1500;

// A saved list of orders. If it `isLimited`, keeps the goods of the latest `maxWithGoods` ones, only the ids of older
// ones, and no more than `maxDelivered` orders.
class OrderList {
public:
    explicit constexpr OrderList(const char* key, bool isLimited = false) : key(key), isLimited(isLimited) {}

    std::vector<PurchaseOrder> Items() const { return Read(saved::Read(key, std::string())); }
    // Reads the same key as `Items`, but from a profile that isn't the current one. The limits
    // apply there too.
    std::vector<PurchaseOrder> In(const DataContainer& profile) const {
        return Read(profile.GetValue(key).value_or(""));
    }
    bool Contains(const std::string& orderId) const {
        const std::vector<PurchaseOrder> items = Items();
        return std::ranges::find(items, orderId, &PurchaseOrder::TransactionId) != items.end();
    }
    void Add(const std::vector<PurchaseOrder>& orders) {
        std::vector<PurchaseOrder> items = Items();
        items.insert(items.end(), orders.begin(), orders.end());
        if (!orders.empty()) Write(items);
    }
    void Clear() { Write({}); }
    // `Items` has already shortened the list, so writing it back is enough. A list of up to 100
    // orders is left as it is.
    void KeepSmall() {
        if (const std::vector<PurchaseOrder> items = Items(); items.size() > maxWithGoods) Write(items);
    }
    void Remove(const std::string& orderId) {
        std::vector<PurchaseOrder> items = Items();
        if (std::erase_if(items, [&](const PurchaseOrder& order) { return order.TransactionId == orderId; }) > 0)
            Write(items);
    }

private:
    // The limits apply on reading, not on writing. So after `Add` the stored list can exceed them
    // by the new orders, until the next change trims it. The order of the list matters: new orders
    // are at the end, and the oldest are cut from the front.
    std::vector<PurchaseOrder> Read(const std::string& text) const {
        auto items = ReadSavedRecord<std::vector<PurchaseOrder>>(key, text).value_or(std::vector<PurchaseOrder>());
        if (!isLimited || items.size() <= maxWithGoods) return items;
        if (items.size() > maxDelivered) items.erase(items.begin(), items.end() - maxDelivered);
        // Of 1600 orders, the line above drops the first 100. This step then reduces the first
        // 1400 of the remaining 1500 to their ids, and the last 100 keep their goods.
        std::for_each(items.begin(), items.end() - maxWithGoods,
                      [](PurchaseOrder& order) { order = {.TransactionId = order.TransactionId}; });
        return items;
    }
    void Write(const std::vector<PurchaseOrder>& items) {
        Value::List list;
        // An empty `ProductId` marks an order that was reduced to its id. Only the id is written
        // then, because the empty fields would take up space as well.
        for (const PurchaseOrder& order : items)
            list.push_back(order.ProductId.empty() ? Value::Map{{"TransactionId", order.TransactionId}}
                                                   : ToValue(order));
        saved::Write(key, WriteJson(list));
    }

    const char* key;
    bool isLimited;
};

OrderList delivered("Orders", true);
OrderList transferred("OrdersToBring");
// The ids of orders that other players paid for before they left this progress to somebody else.
SavedList others("OrdersOfOthers");

}  // namespace

bool Has(const std::string& orderId) {
    return IsInProfile(orderId) || BelongsToOthers(orderId) ||
           std::ranges::count(SplitList(Preferences::GetText(deviceKey)), orderId) > 0;
}

bool IsInProfile(const std::string& orderId) { return delivered.Contains(orderId); }
bool BelongsToOthers(const std::string& orderId) { return others.Contains(orderId); }

void Add(const PurchaseOrder& order) {
    delivered.Add({order});
    transferred.Remove(order.TransactionId);
    others.Remove(order.TransactionId);
}

void KeepSmall() { delivered.KeepSmall(); }

void AddOnDevice(const std::string& orderId) {
    std::vector<std::string> orders = SplitList(Preferences::GetText(deviceKey));
    if (std::ranges::count(orders, orderId) > 0) return;
    orders.push_back(orderId);
    // The newest id is at the end, so the 51st pushes out the first.
    if (orders.size() > maxOnDevice) orders.erase(orders.begin());
    Preferences::SetText(deviceKey, boost::join(orders, ","));
}

void TransferFrom(const DataContainer& discarded) {
    std::set<std::string> known;
    // Orders that already wait in `transferred` count as known too, so a second call with the same
    // profile doesn't queue them twice.
    for (const OrderList* list : {&delivered, &transferred})
        for (const PurchaseOrder& order : list->Items()) known.insert(order.TransactionId);
    std::vector<PurchaseOrder> missing;
    // Skips orders without a `ProductId`, since only their id is left and there is nothing to
    // deliver. `insert` also reports an id that occurred earlier in this loop, so an order in both
    // lists of the discarded profile is queued once.
    for (const OrderList* list : {&delivered, &transferred})
        for (const PurchaseOrder& order : list->In(discarded))
            if (!order.ProductId.empty() && known.insert(order.TransactionId).second) missing.push_back(order);
    transferred.Add(missing);
}

void Forget() {
    // Must come before `Clear`, which loses the ids. Waiting orders aren't remembered, because
    // this progress hasn't received their goods.
    for (const PurchaseOrder& order : delivered.Items()) others.Add(order.TransactionId);
    delivered.Clear();
    transferred.Clear();
}

std::vector<PurchaseOrder> Transferred() { return transferred.Items(); }

}  // namespace brisklane::DeliveredOrders
