#pragma once

#include <boost/describe/enum.hpp>
#include <string>
#include <vector>

#include "engine/core/Event.h"

namespace brisklane {

using namespace engine;

BOOST_DEFINE_ENUM_CLASS(eStoreProductType, Consumable, NonConsumable, Subscription)

// Why the phone's store did not sell, by its own numbers.
BOOST_DEFINE_ENUM_CLASS(PurchaseFailureReason, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
                        SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown)

// The phone's own store, which takes the player's money. What was paid for is told again after every start until the
// game confirms it.
class PurchaseService {
public:
    struct CatalogueItem {
        std::string Id;
        eStoreProductType Type = eStoreProductType::Consumable;
    };
    struct Product {
        std::string Id;
        std::string PriceText;  // as the player's store writes it
        double Price = 0;
        std::string CurrencyCode;
    };
    struct Purchase {
        std::string ProductId;
        // JSON; its member "Payload" is a text of JSON, whose member "json" is one with the member "orderId".
        std::string Receipt;
    };

    // The one of this device: a simulation.
    static PurchaseService& Instance();
    virtual ~PurchaseService() = default;

    // May be called again and again, to hear of purchases that were completed meanwhile.
    virtual void Init(std::vector<CatalogueItem> catalogue) = 0;
    // None before it is initialised, and for what the store does not sell.
    virtual const Product* FindProduct(const std::string& id) const = 0;
    // Not paid yet, or not confirmed: the store takes no other of the product meanwhile.
    virtual bool HasOpenOrder(const std::string& productId) const = 0;
    // Answers in a later frame, by one of the events.
    virtual void InitiatePurchase(const std::string& productId) = 0;
    // To be called once the player has got the goods.
    virtual void ConfirmPurchase(const Purchase& purchase) = 0;

    Event<> Initialized;
    Event<> InitializeFailed;
    Event<const Purchase&> Purchased;
    Event<const std::string&, PurchaseFailureReason> PurchaseFailed;
    // Somebody else must pay first; Purchased may follow days later.
    Event<const std::string&> PurchaseDeferred;
};

}  // namespace brisklane
