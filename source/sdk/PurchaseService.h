#pragma once

#include <boost/describe/enum.hpp>
#include <string>
#include <vector>

#include "engine/core/Event.h"

namespace brisklane {

using namespace engine;

BOOST_DEFINE_ENUM_CLASS(eStoreProductType, Consumable, NonConsumable, Subscription)

// The reasons why a purchase failed. The numbers are those of the SDK.
BOOST_DEFINE_ENUM_CLASS(PurchaseFailureReason, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
                        SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown)

// The app store of the device. After every start, it reports all paid purchases that the game hasn't confirmed yet.
class PurchaseService {
public:
    struct CatalogueItem {
        std::string Id;
        eStoreProductType Type = eStoreProductType::Consumable;
        std::string Name;  // in the player's language
    };
    struct Product {
        std::string Id;
        std::string Name;
        std::string PriceText;  // in the player's currency
        double Price = 0;
        std::string CurrencyCode;
    };
    struct Purchase {
        std::string ProductId;
        // JSON with a string "Payload". That string is JSON with a string "json", which is JSON with the "orderId".
        std::string Receipt;
    };

    static PurchaseService& Instance();
    virtual ~PurchaseService() = default;

    // You can call this repeatedly to receive purchases that were completed in the meantime.
    virtual void Init(std::vector<CatalogueItem> catalogue) = 0;
    // `nullptr` before the initialisation, or if the store doesn't sell the product.
    virtual const Product* FindProduct(const std::string& id) const = 0;
    // True if an order isn't paid or confirmed yet. Until then, the player can't buy the same product again.
    virtual bool HasOpenOrder(const std::string& productId) const = 0;
    // Raises one of the purchase events in a later frame.
    virtual void InitiatePurchase(const std::string& productId) = 0;
    // Call this when the player has received the goods.
    virtual void ConfirmPurchase(const Purchase& purchase) = 0;

    Event<> Initialized;
    Event<> InitializeFailed;
    Event<const Purchase&> Purchased;
    Event<const std::string&, PurchaseFailureReason> PurchaseFailed;
    // Another person has to approve the payment. `Purchased` may follow days later.
    Event<const std::string&> PurchaseDeferred;
};

}  // namespace brisklane
