#pragma once

#include <boost/describe/class.hpp>
#include <map>
#include <optional>

#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "sdk/PurchaseService.h"
#include "sdk/Simulation.h"

namespace brisklane {

// Asks the player by a sheet, unless told what happens:
//
//     sheet        asks again
//     bought       paid at once
//     deferred     a parent must agree, and does not as long as this is the answer; else it takes a minute
//     lost         paid, but the answer never comes; the next Init tells of it
//     cancelled
//     unavailable  the store can't be reached at all
//     failed, or a name of PurchaseFailureReason
//
// Its books lie in a file of their own: no deleted profile and no killed game changes what was paid.
class SimulatedStore : public PurchaseService, public Simulation, public Singleton<SimulatedStore> {
public:
    using Singleton::Instance;
    SimulatedStore();

    void Init(std::vector<CatalogueItem> catalogue) override;
    const Product* FindProduct(const std::string& id) const override;
    bool HasOpenOrder(const std::string& productId) const override;
    void InitiatePurchase(const std::string& productId) override;
    void ConfirmPurchase(const Purchase& purchase) override;

    struct Order {
        std::string Id;
        std::string ProductId;
        bool Paid = false;
    };
    struct Books {
        std::vector<Order> Unconfirmed;
    };

private:
    Task<> Open(std::vector<CatalogueItem> catalogue);
    Task<> Sell(std::string productId);
    Task<> Deliver(std::string orderId);
    Task<> AwaitParent(std::string orderId);
    // Why nothing is sold; none when it is, or will be.
    std::optional<PurchaseFailureReason> Settle(const std::string& productId, const std::string& answer);
    Order* Find(const std::string& orderId);
    static void Save(const Books& books);

    std::map<std::string, Product> products;
    Books books;
};
BOOST_DESCRIBE_STRUCT(SimulatedStore::Order, (), (Id, ProductId, Paid))
BOOST_DESCRIBE_STRUCT(SimulatedStore::Books, (), (Unconfirmed))

}  // namespace brisklane
