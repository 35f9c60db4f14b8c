/*
 * Simulates an app store that keeps each order in a file until the game confirms it. Init loads
 * the prices, announces the result and resumes the saved orders. InitiatePurchase leads through
 * Sell to ApplyChoice, which saves an order or returns the reason for a failure. Deliver hands a
 * paid order to the game, and ConfirmPurchase removes it. Orders that aren't confirmed are
 * delivered again after the next successful Init, so the game must expect the same receipt more
 * than once.
 */
#include "sdk/SimulatedStore.h"

#include <algorithm>
#include <array>
#include <boost/describe/enum_from_string.hpp>

#include "engine/core/Content.h"
#include "engine/core/Finally.h"
#include "engine/core/Format.h"
#include "engine/core/Guid.h"
#include "engine/core/Json.h"
#include "engine/core/Records.h"
#include "engine/data/DataFolder.h"
#include "engine/data/SavedFiles.h"
#include "engine/device/Device.h"
#include "sdk/PurchaseDialog.h"

RECORD_JSON(brisklane::SimulatedStore::SavedOrders)

namespace brisklane {
namespace {

constexpr double secondsToReply = 0.4;
constexpr double secondsToDeliver = 0.3;
constexpr double secondsToApprove = 60;

std::filesystem::path OrdersPath() { return DataFolder::Root() / "phone_store.json"; }

// The amount isn't converted: 4.99 is "$4.99" in the region "US" and "4,99 €" in "DE".
PurchaseService::Product MakeProduct(const PurchaseService::CatalogueItem& item, double price) {
    static constexpr std::array euroRegions{"AT", "BE", "BG", "CY", "DE", "EE", "ES", "FI", "FR", "GR", "HR",
                                            "IE", "IT", "LT", "LU", "LV", "MT", "NL", "PT", "SI", "SK"};
    const std::string number = Format("{0:0.00}", price);
    if (std::ranges::count(euroRegions, Device::Facts().Region) == 0)
        return {item.Id, item.Name, "$" + number, price, "USD"};
    const std::size_t point = number.find('.');
    return {item.Id, item.Name, number.substr(0, point) + "," + number.substr(point + 1) + " €", price, "EUR"};
}

// The receipt is JSON within JSON within JSON: the order is text in "json", and that object is
// text in "Payload". The order's ID makes each receipt unique, and ConfirmPurchase relies on this.
PurchaseService::Purchase ToPurchase(const SimulatedStore::Order& order) {
    const std::string json = WriteJson(Value::Map{{"orderId", order.Id}, {"productId", order.ProductId}});
    return {order.ProductId,
            WriteJson(Value::Map{{"Store", "Simulation"}, {"Payload", WriteJson(Value::Map{{"json", json}})}})};
}

}  // namespace

PurchaseService& PurchaseService::Instance() { return SimulatedStore::Instance(); }

// Orders are read here and not in Init, so HasOpenOrder knows them from the start.
SimulatedStore::SimulatedStore() : Simulation("store") {
    SavedFiles::Instance().Read(OrdersPath(),
                                [this](const std::string& text) { savedOrders = FromJson<SavedOrders>(text); });
}

std::map<std::string, double> SimulatedStore::Prices() {
    try {
        return FromJson<std::map<std::string, double>>(Content::Text("phone/prices").value_or("{}"));
    } catch (const JsonError& error) {
        // Adds the name of the file, which the parser's message can't know.
        throw JsonError(std::string("phone/prices.json: ") + error.what());
    }
}

void SimulatedStore::Save(const SavedOrders& savedOrders) {
    SavedFiles::Instance().Replace(OrdersPath(), ToJson(savedOrders));
}

// The pointer leads into the vector and is valid only until orders are added, removed or replaced.
// That's why the tasks keep an order's ID and search again after each wait.
SimulatedStore::Order* SimulatedStore::Find(const std::string& orderId) {
    const auto found = std::ranges::find(savedOrders.Unconfirmed, orderId, &Order::Id);
    return found == savedOrders.Unconfirmed.end() ? nullptr : &*found;
}

void SimulatedStore::Init(std::vector<CatalogueItem> catalogue) {
    RecordCall("init", {{"products", catalogue.size()}});
    Open(std::move(catalogue));
}

Task<> SimulatedStore::Open(std::vector<CatalogueItem> catalogue) {
    AWAIT(Delay(secondsToReply));
    if (Reply() == "unavailable" || Device::InternetReachability() == Reachability::None) {
        // The saved orders aren't touched, so a later Init can still resume them.
        InitializeFailed();
        co_return;
    }
    const std::map<std::string, double> prices = Prices();
    // An item without a price isn't for sale: FindProduct returns null for it, and Sell reports
    // ProductUnavailable.
    for (const CatalogueItem& item : catalogue)
        if (const auto price = prices.find(item.Id); price != prices.end())
            products[item.Id] = MakeProduct(item, price->second);
    Initialized();
    // The loop uses a copy, so it stays valid if the list changes. The tasks take the ID by value,
    // because the copy is gone when they resume. They aren't awaited, so an order that waits for
    // approval doesn't hold up the others.
    for (const Order& order : std::vector(savedOrders.Unconfirmed))
        order.Paid ? Deliver(order.Id) : WaitForApproval(order.Id);
}

const PurchaseService::Product* SimulatedStore::FindProduct(const std::string& id) const {
    const auto found = products.find(id);
    return found == products.end() ? nullptr : &found->second;
}

bool SimulatedStore::HasOpenOrder(const std::string& productId) const {
    return std::ranges::count(savedOrders.Unconfirmed, productId, &Order::ProductId) > 0;
}

void SimulatedStore::InitiatePurchase(const std::string& productId) {
    RecordCall("buy", {{"product", productId}});
    Sell(productId);
}

Task<> SimulatedStore::Sell(std::string productId) {
    // Always raise one event, even after an exception, because the game blocks the screen until then.
    std::optional<PurchaseFailureReason> failure = PurchaseFailureReason::Unknown;
    // Runs when the task ends. Unknown is still set if something has thrown. No value means that
    // ApplyChoice has saved an order, so there's no failure to report.
    const Finally answering([&] {
        if (failure) PurchaseFailed(productId, *failure);
    });
    AWAIT(Delay(secondsToReply));
    const Product* product = FindProduct(productId);
    const auto open = std::ranges::find(savedOrders.Unconfirmed, productId, &Order::ProductId);
    if (!product) {
        failure = PurchaseFailureReason::ProductUnavailable;
    } else if (open != savedOrders.Unconfirmed.end()) {
        // Each product can have one open order. A paid one still has to be confirmed, and an
        // unpaid one still waits for approval.
        failure =
            open->Paid ? PurchaseFailureReason::DuplicateTransaction : PurchaseFailureReason::ExistingPurchasePending;
    } else if (Reply().empty() || Reply() == "sheet") {
        failure = ApplyChoice(productId, AWAIT(PurchaseDialog::Show(*product)));
    } else {
        failure = ApplyChoice(productId, Reply());
    }
}

std::optional<PurchaseFailureReason> SimulatedStore::ApplyChoice(const std::string& productId,
                                                                 const std::string& reply) {
    RecordCall("answered", {{"product", productId}, {"answer", reply}});
    if (reply == "bought" || reply == "lost" || reply == "deferred") {
        const bool paid = reply != "deferred";
        const std::string id = NewGuid();  // unique, even if an older orders file is restored
        // The change is made in a copy. If saving throws, the list in memory still matches the one
        // before the purchase, and Sell reports Unknown.
        SavedOrders written = savedOrders;
        written.Unconfirmed.push_back({id, productId, paid});
        Save(written);  // save first: a player must never pay for an order that gets lost
        savedOrders = std::move(written);
        // "lost" matches neither case: its order stays saved as paid until Open delivers it. Until
        // then, another attempt to buy the product fails with DuplicateTransaction.
        if (reply == "bought") Deliver(id);
        if (reply == "deferred") {
            PurchaseDeferred(productId);
            WaitForApproval(id);
        }
        return std::nullopt;
    }
    PurchaseFailureReason reason = PurchaseFailureReason::Unknown;
    if (reply == "cancelled") reason = PurchaseFailureReason::UserCancelled;
    // Leaves the reason as it is if the reply isn't the name of an enumerator. "cancelled" thus
    // keeps UserCancelled, while "ProductUnavailable" selects that value.
    boost::describe::enum_from_string(reply.c_str(), reason);
    return reason;
}

Task<> SimulatedStore::WaitForApproval(std::string orderId) {
    // Waits a full minute even if the reply has already changed, then checks again once a minute.
    do {
        AWAIT(Delay(secondsToApprove));
    } while (Reply() == "deferred");
    Order* order = Find(orderId);
    // After a second Init, two tasks can wait for the same order. The first one marks it as paid,
    // and the other one stops here.
    if (!order || order->Paid) co_return;
    order->Paid = true;
    // Saved before the delivery, so if the game is killed during the delay, the next Init delivers
    // the order without another approval.
    Save(savedOrders);
    Deliver(orderId);
}

Task<> SimulatedStore::Deliver(std::string orderId) {
    AWAIT(Delay(secondsToDeliver));
    // The order may have been confirmed during the delay, and then no event is raised. The
    // purchase is a separate object, so a handler may confirm it at once, which erases the order.
    if (const Order* order = Find(orderId)) Purchased(ToPurchase(*order));
}

void SimulatedStore::ConfirmPurchase(const Purchase& purchase) {
    RecordCall("confirm", {{"product", purchase.ProductId}});
    // Builds the receipt of each order again and compares the texts, so the game must return the
    // receipt unchanged. An unknown receipt, or one that's already confirmed, removes nothing.
    std::erase_if(savedOrders.Unconfirmed,
                  [&](const Order& order) { return ToPurchase(order).Receipt == purchase.Receipt; });
    Save(savedOrders);
}

}  // namespace brisklane
