#pragma once

#include <boost/describe/class.hpp>
#include <map>
#include <optional>

#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "sdk/PurchaseService.h"
#include "sdk/Simulation.h"

namespace brisklane {

// The simulation "store". By default, it shows a purchase dialog. The command `reply store WORD` replaces the dialog:
//
//     sheet        shows the dialog again
//     bought       paid at once
//     deferred     a parent must approve: never while this is the reply, otherwise within a minute
//     lost         paid, but the result gets lost until the next Init
//     cancelled
//     unavailable  no connection to the store
//     failed, or a name of PurchaseFailureReason
//
// Orders are stored in a separate file, so they survive when the game is killed or the profile is deleted.
class SimulatedStore : public PurchaseService, public Simulation, public Singleton<SimulatedStore> {
public:
    using Singleton::Instance;
    SimulatedStore();

    // The price of each product that the store sells, in dollars.
    static std::map<std::string, double> Prices();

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
    struct SavedOrders {
        std::vector<Order> Unconfirmed;
    };

private:
    Task<> Open(std::vector<CatalogueItem> catalogue);
    Task<> Sell(std::string productId);
    Task<> Deliver(std::string orderId);
    Task<> WaitForApproval(std::string orderId);
    // Returns the reason if nothing is sold. Returns no value if the purchase has succeeded or may still succeed.
    std::optional<PurchaseFailureReason> ApplyChoice(const std::string& productId, const std::string& reply);
    Order* Find(const std::string& orderId);
    static void Save(const SavedOrders& savedOrders);

    std::map<std::string, Product> products;
    SavedOrders savedOrders;
};
BOOST_DESCRIBE_STRUCT(SimulatedStore::Order, (), (Id, ProductId, Paid))
BOOST_DESCRIBE_STRUCT(SimulatedStore::SavedOrders, (), (Unconfirmed))

}  // namespace brisklane
