// What the rooms of the game ask of the store.
#pragma once

#include <functional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/ServiceInterface.h"
#include "game/profile/PurchaseOrder.h"
#include "game/rewards/GrantReward.h"
#include "sdk/PurchaseService.h"

namespace brisklane {

struct PurchaseOutcome {
    std::string productId;
    bool bought = false;
    PurchaseFailureReason reason = PurchaseFailureReason::Unknown;
    std::string transactionId;  // the store's order id
    GrantedReward goods = {};   // a season pass has none
};

// Products that are paid for with money, by the store's id of them.
//
//     price->SetText(Purchases::Get().GetProductPriceString(productId));
//     const PurchaseOrder shown{.ProductId = productId, .SaleId = offer.Id, .Reward = reward, .Placement = "shop"};
//     Purchases::Get().OnPurchaseClicked(shown,
//                                        [self = WeakRef(this)](const PurchaseOutcome& outcome) { ... });
class Purchases : public engine::ServiceInterface<Purchases> {
public:
    using Callback = std::function<void(const PurchaseOutcome&)>;

    // Whoever sells says what is shown at the tap: that is what the player gets. It is the player's when the answer
    // comes, which only shows it. The answer may come inside the call; without a network none comes, since the player
    // has been told. The screen below is covered as long as the purchase is under way: no button need sleep for it.
    virtual void OnPurchaseClicked(PurchaseOrder shown, Callback callback) {
        callback({shown.ProductId, false, PurchaseFailureReason::PurchasingUnavailable, {}});
    }
    // Whether a purchase is under way: from the tap to the answer.
    virtual bool IsBuying() { return false; }
    // The goods of a product have come, also those that a parent has paid by now and those of an earlier run. Whoever
    // sells something only once looks then, and at each tap, whether it is still for sale.
    engine::Event<const PurchaseOutcome&> Delivered;
    // As the player's own store writes it; empty while it is not known.
    virtual std::string GetProductPriceString(const std::string& /*productId*/) { return {}; }
};

// Where coins are sold, for whoever has too few.
class Shop : public engine::ServiceInterface<Shop> {
public:
    // In a level as a popup above what is open, at home as a screen.
    virtual void OpenForCoins() {}
    // A loss may bring an offer; it decides by itself.
    virtual void OfferAtLoss() {}
};

}  // namespace brisklane
