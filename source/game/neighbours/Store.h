// What the rooms of the game ask of the store.
#pragma once

#include <functional>
#include <string>

#include "engine/core/Neighbour.h"
#include "sdk/PurchaseService.h"

namespace brisklane {

struct PurchaseOutcome {
    std::string productId;
    bool bought = false;
    PurchaseFailureReason reason = PurchaseFailureReason::Unknown;
    std::string transactionId;  // the store's order id
};

// Products that are paid for with money, by the store's id of them.
//
//     price->SetText(Purchases::Get().GetProductPriceString(productId));
//     Purchases::Get().OnPurchaseClicked(productId, [self = Ref(this)](const PurchaseOutcome& outcome) { ... },
//     "shop");
class Purchases : public engine::Neighbour<Purchases> {
public:
    using Callback = std::function<void(const PurchaseOutcome&)>;

    // Coins, packs, offers and sales are the player's when the answer comes: it only shows them. Whoever sells the
    // season pass activates it in the answer, whether the screen still lives or not; that is saved together with the
    // order's id. The answer may come inside the call; without a network none comes, since the player has been told.
    // The placement is for the reports.
    virtual void OnPurchaseClicked(const std::string& productId, Callback callback, const std::string& /*placement*/) {
        callback({productId, false, PurchaseFailureReason::PurchasingUnavailable, {}});
    }
    // As the player's own store writes it; empty while it is not known.
    virtual std::string GetProductPriceString(const std::string& /*productId*/) { return {}; }
};

// Where coins are sold, for whoever has too few.
class Shop : public engine::Neighbour<Shop> {
public:
    // In a level as a popup above what is open, at home as a screen.
    virtual void OpenForCoins() {}
    // A loss may bring an offer; it decides by itself.
    virtual void OfferAtLoss() {}
};

}  // namespace brisklane
