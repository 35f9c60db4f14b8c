/*
 * Keeps the orders that aren't finished as one JSON list in the preferences. `Add` stores an order
 * before it's paid, `MarkPaid` gives it the id of the payment, `Paid` returns those ready for
 * delivery, and `Close` removes them. An empty `TransactionId` means unpaid, and a `Buyer` that
 * isn't empty keeps an order out of `Paid`. Each change reads the whole list and writes it back.
 */
#include "game/profile/OpenOrders.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/data/Preferences.h"

namespace brisklane::OpenOrders {

using namespace engine;

namespace {

constexpr const char* key = "OpenOrders";

struct PaidOrders {
    std::vector<PurchaseOrder> SuccessfulPendingPurchases;
};
BOOST_DESCRIBE_STRUCT(PaidOrders, (), (SuccessfulPendingPurchases))

template <class T>
T ReadText(std::string_view from, const std::string& text) {
    try {
        if (!text.empty()) return FromJson<T>(text);
    } catch (const JsonError&) {
        LogCurrentException(fmt::format("reading {}", from));
    }
    // Empty or unreadable text gives an empty value, so damaged preferences don't stop the caller.
    return {};
}

// Paid orders of the same product don't match, so the product can be bought again while an earlier
// order still waits for delivery.
std::vector<PurchaseOrder>::iterator FindUnpaid(std::vector<PurchaseOrder>& orders, const std::string& productId) {
    return std::ranges::find_if(orders, [&](const PurchaseOrder& order) {
        return order.ProductId == productId && order.TransactionId.empty();
    });
}

void MarkPaidIn(std::vector<PurchaseOrder>& orders, const std::string& productId, const std::string& orderId) {
    // A payment that is reported twice is only entered once.
    if (std::ranges::count(orders, orderId, &PurchaseOrder::TransactionId) > 0) return;
    auto order = FindUnpaid(orders, productId);
    // A payment without a stored order still gets an entry, so that it isn't lost. It then has no
    // sale and no reward.
    if (order == orders.end()) order = orders.insert(order, {.ProductId = productId});
    order->TransactionId = orderId;
}

// Reads the format of older versions, which saved what the player was shown separately from the paid orders.
std::vector<PurchaseOrder> ReadOldFormat() {
    constexpr std::pair<std::string_view, std::string_view> sellers[] = {{"OfferPending", "OfferIdPending"},
                                                                         {"StreetSalePending", "StreetSaleIdPending"}};
    std::vector<PurchaseOrder> orders;
    for (const auto& [rewardKey, saleKey] : sellers) {
        // The product is the rest of the key: "OfferPendingcoins" belongs to "coins", and its sale
        // is under "OfferIdPendingcoins". If both sellers have an entry for a product, the first
        // one, the offer, is kept.
        for (const auto& [name, value] : Preferences::All()) {
            if (!name.starts_with(rewardKey)) continue;
            const std::string product = name.substr(rewardKey.size());
            if (FindUnpaid(orders, product) != orders.end()) continue;
            orders.push_back({.ProductId = product,
                              .SaleId = Preferences::GetText(std::string(saleKey) + product),
                              .Reward = ReadText<GenericRewardData>(name, Preferences::GetText(name))});
        }
    }
    constexpr const char* paidKey = "PENDING_SUCCESSFUL_PURCHASES";
    // Comes last, because a payment has to find the entry that was made from the shown offer.
    for (const PurchaseOrder& paid :
         ReadText<PaidOrders>(paidKey, Preferences::GetText(paidKey)).SuccessfulPendingPurchases)
        MarkPaidIn(orders, paid.ProductId, paid.TransactionId);
    return orders;
}

std::vector<PurchaseOrder> Read() {
    // The first `Write` creates the key, and from then on the old format is ignored, even if the
    // list is empty.
    return Preferences::Has(key) ? ReadText<std::vector<PurchaseOrder>>(key, Preferences::GetText(key))
                                 : ReadOldFormat();
}

// Saves immediately, so that the orders survive if the game is killed.
void Write(const std::vector<PurchaseOrder>& orders) {
    Preferences::SetText(key, ToJson(orders));
    Preferences::Save();
}

}  // namespace

void Add(const PurchaseOrder& order) {
    std::vector<PurchaseOrder> orders = Read();
    // Replacing the unpaid order keeps the list to one per product, so `MarkPaid` finds the latest
    // offer.
    const auto replaced = FindUnpaid(orders, order.ProductId);
    if (replaced != orders.end())
        *replaced = order;
    else
        orders.push_back(order);
    Write(orders);
}

void Remove(const std::string& productId) {
    std::vector<PurchaseOrder> orders = Read();
    // Only removes an unpaid order. One that has been paid stays until `Close`.
    const auto order = FindUnpaid(orders, productId);
    if (order == orders.end()) return;
    orders.erase(order);
    Write(orders);
}

void MarkPaid(const std::string& productId, const std::string& orderId) {
    std::vector<PurchaseOrder> orders = Read();
    MarkPaidIn(orders, productId, orderId);
    Write(orders);
}

std::vector<PurchaseOrder> Paid() {
    std::vector<PurchaseOrder> orders = Read();
    std::erase_if(orders,
                  [](const PurchaseOrder& order) { return order.TransactionId.empty() || !order.Buyer.empty(); });
    return orders;
}

// The id must not be empty, because all unpaid orders have an empty one.
void Close(const std::string& orderId) {
    std::vector<PurchaseOrder> orders = Read();
    std::erase_if(orders, [&](const PurchaseOrder& order) { return order.TransactionId == orderId; });
    Write(orders);
}

// With an empty `from`, this assigns the orders without a buyer to `to`, which hides them from
// `Paid`. With an empty `to`, it makes the orders of `from` available again.
void ChangeBuyer(const std::string& from, const std::string& to) {
    std::vector<PurchaseOrder> orders = Read();
    if (orders.empty()) return;
    for (PurchaseOrder& order : orders)
        if (order.Buyer == from) order.Buyer = to;
    Write(orders);
}

void DeleteOtherPreferences() {
    // Has to read the orders before `DeleteAll`, which deletes them as well. Only those with a
    // buyer are written back.
    std::vector<PurchaseOrder> orders = Read();
    std::erase_if(orders, [](const PurchaseOrder& order) { return order.Buyer.empty(); });
    Preferences::DeleteAll();
    if (!orders.empty()) Write(orders);
}

}  // namespace brisklane::OpenOrders
