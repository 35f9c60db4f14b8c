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
    std::string transactionId;  // the order id of the app store
    GrantedReward goods = {};   // empty for a season pass
};

// In-app purchases, by the product ids of the app store:
//
//     price->SetText(Purchases::Get().GetProductPriceString(productId));
//     const PurchaseOrder shown{.ProductId = productId, .SaleId = offer.Id, .Reward = reward, .Placement = "shop"};
//     Purchases::Get().OnPurchaseClicked(shown,
//                                        [self = WeakRef(this)](const PurchaseOutcome& outcome) { ... });
class Purchases : public engine::ServiceInterface<Purchases> {
public:
    using Callback = std::function<void(const PurchaseOutcome&)>;

    // Starts a purchase. `shown` describes the offer that the player sees, and is delivered exactly like that.
    // `callback` only needs to show the result, because the player already owns the goods by then. It may be called
    // before this function returns. It isn't called while another purchase is running. It isn't called either if the
    // device is offline, or if the progress of a player who has just signed in hasn't arrived yet, because the player
    // then sees a message instead. You don't need to disable the button: other screens are blocked during a purchase.
    virtual void OnPurchaseClicked(PurchaseOrder shown, Callback callback) {
        callback({shown.ProductId, false, PurchaseFailureReason::PurchasingUnavailable, {}});
    }
    virtual bool IsBuying() { return false; }
    // Raised when purchased goods have been delivered. That may be much later than the purchase, for example after a
    // parent has approved it or the game was restarted. If you sell something only once, check whether it's still for
    // sale when this is raised and whenever the player taps the button.
    engine::Event<const PurchaseOutcome&> Delivered;
    // In the player's currency. Empty until the price is known.
    virtual std::string GetProductPriceString(const std::string& /*productId*/) { return {}; }
};

// Sells coins to players who have too few.
class Shop : public engine::ServiceInterface<Shop> {
public:
    // Opens the shop. In a level, it's a popup on top of the others. At the hub, it's a screen.
    virtual void OpenForCoins() {}
    // Call this when the player loses a level. The implementation decides whether to show an offer.
    virtual void OfferAtLoss() {}
};

}  // namespace brisklane
