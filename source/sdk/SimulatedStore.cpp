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
#include "sdk/PurchaseSheet.h"

RECORD_JSON(brisklane::SimulatedStore::Books)

namespace brisklane {
namespace {

constexpr double secondsToAnswer = 0.4;
constexpr double secondsToDeliver = 0.3;
constexpr double secondsOfParent = 60;

std::filesystem::path BooksPath() { return DataFolder::Root() / "phone_store.json"; }

PurchaseService::Product Priced(const std::string& id, double price) {
    static constexpr std::array euroRegions{"AT", "BE", "BG", "CY", "DE", "EE", "ES", "FI", "FR", "GR", "HR",
                                            "IE", "IT", "LT", "LU", "LV", "MT", "NL", "PT", "SI", "SK"};
    const std::string number = Format("{0:0.00}", price);
    if (std::ranges::count(euroRegions, Device::Facts().Region) == 0) return {id, "$" + number, price, "USD"};
    const std::size_t point = number.find('.');
    return {id, number.substr(0, point) + "," + number.substr(point + 1) + " €", price, "EUR"};
}

PurchaseService::Purchase ToPurchase(const SimulatedStore::Order& order) {
    const std::string json = WriteJson(Value::Map{{"orderId", order.Id}, {"productId", order.ProductId}});
    return {order.ProductId,
            WriteJson(Value::Map{{"Store", "Simulation"}, {"Payload", WriteJson(Value::Map{{"json", json}})}})};
}

}  // namespace

PurchaseService& PurchaseService::Instance() { return SimulatedStore::Instance(); }

SimulatedStore::SimulatedStore() : Simulation("store") {
    SavedFiles::Instance().Read(BooksPath(), [this](const std::string& text) { books = FromJson<Books>(text); });
}

void SimulatedStore::Save(const Books& books) { SavedFiles::Instance().Replace(BooksPath(), ToJson(books)); }

SimulatedStore::Order* SimulatedStore::Find(const std::string& orderId) {
    const auto found = std::ranges::find(books.Unconfirmed, orderId, &Order::Id);
    return found == books.Unconfirmed.end() ? nullptr : &*found;
}

void SimulatedStore::Init(std::vector<CatalogueItem> catalogue) {
    Note("init", {{"products", catalogue.size()}});
    Open(std::move(catalogue));
}

Task<> SimulatedStore::Open(std::vector<CatalogueItem> catalogue) {
    AWAIT(Delay(secondsToAnswer));
    if (Answer() == "unavailable" || Device::InternetReachability() == Reachability::None) {
        InitializeFailed();
        co_return;
    }
    const Value prices = ParseJson(Content::Text("phone/prices").value_or("{}"));
    for (const CatalogueItem& item : catalogue)
        if (const Value* price = prices.As<Value::Map>()->Find(item.Id))
            products[item.Id] = Priced(item.Id, *price->As<double>());
    Initialized();
    for (const Order& order : std::vector(books.Unconfirmed)) order.Paid ? Deliver(order.Id) : AwaitParent(order.Id);
}

const PurchaseService::Product* SimulatedStore::FindProduct(const std::string& id) const {
    const auto found = products.find(id);
    return found == products.end() ? nullptr : &found->second;
}

bool SimulatedStore::HasOpenOrder(const std::string& productId) const {
    return std::ranges::count(books.Unconfirmed, productId, &Order::ProductId) > 0;
}

void SimulatedStore::InitiatePurchase(const std::string& productId) {
    Note("buy", {{"product", productId}});
    Sell(productId);
}

Task<> SimulatedStore::Sell(std::string productId) {
    // Always raise one event, even after an exception, because the game blocks the screen until then.
    std::optional<PurchaseFailureReason> failure = PurchaseFailureReason::Unknown;
    const Finally answering([&] {
        if (failure) PurchaseFailed(productId, *failure);
    });
    AWAIT(Delay(secondsToAnswer));
    const Product* product = FindProduct(productId);
    const auto open = std::ranges::find(books.Unconfirmed, productId, &Order::ProductId);
    if (!product) {
        failure = PurchaseFailureReason::ProductUnavailable;
    } else if (open != books.Unconfirmed.end()) {
        failure =
            open->Paid ? PurchaseFailureReason::DuplicateTransaction : PurchaseFailureReason::ExistingPurchasePending;
    } else if (Answer().empty() || Answer() == "sheet") {
        failure = Settle(productId, AWAIT(PurchaseSheet::Ask(*product)));
    } else {
        failure = Settle(productId, Answer());
    }
}

std::optional<PurchaseFailureReason> SimulatedStore::Settle(const std::string& productId, const std::string& answer) {
    Note("answered", {{"product", productId}, {"answer", answer}});
    if (answer == "bought" || answer == "lost" || answer == "deferred") {
        const bool paid = answer != "deferred";
        const std::string id = NewGuid();  // unique, even if an older orders file is restored
        Books written = books;
        written.Unconfirmed.push_back({id, productId, paid});
        Save(written);  // save first: a player must never pay for an order that gets lost
        books = std::move(written);
        if (answer == "bought") Deliver(id);
        if (answer == "deferred") {
            PurchaseDeferred(productId);
            AwaitParent(id);
        }
        return std::nullopt;
    }
    PurchaseFailureReason reason = PurchaseFailureReason::Unknown;
    if (answer == "cancelled") reason = PurchaseFailureReason::UserCancelled;
    boost::describe::enum_from_string(answer.c_str(), reason);
    return reason;
}

Task<> SimulatedStore::AwaitParent(std::string orderId) {
    do {
        AWAIT(Delay(secondsOfParent));
    } while (Answer() == "deferred");
    Order* order = Find(orderId);
    if (!order || order->Paid) co_return;
    order->Paid = true;
    Save(books);
    Deliver(orderId);
}

Task<> SimulatedStore::Deliver(std::string orderId) {
    AWAIT(Delay(secondsToDeliver));
    if (const Order* order = Find(orderId)) Purchased(ToPurchase(*order));
}

void SimulatedStore::ConfirmPurchase(const Purchase& purchase) {
    Note("confirm", {{"product", purchase.ProductId}});
    std::erase_if(books.Unconfirmed, [&](const Order& order) { return ToPurchase(order).Receipt == purchase.Receipt; });
    Save(books);
}

}  // namespace brisklane
