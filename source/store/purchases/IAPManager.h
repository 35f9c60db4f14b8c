#pragma once

#include <optional>
#include <string>

#include "engine/scene/SceneSingleton.h"
#include "game/interfaces/Store.h"
#include "sdk/PurchaseService.h"

namespace brisklane {

// Sells products through the device's store. Delivers everything that was paid for exactly once, even if no screen is
// waiting for it any more. The goods and the order's id are saved together, and the purchase is confirmed only after
// that.
class IAPManager : public SceneSingleton<IAPManager>, public Purchases {
public:
    // Starts the store with the current catalogue.
    static void CreateObject() { Ensure("IAPManager").Init(); }

    void OnPurchaseClicked(PurchaseOrder shown, Callback callback) override;
    bool IsBuying() override { return buyer.has_value(); }
    std::string GetProductPriceString(const std::string& productId) override;

    void AppFocused(bool focused) override;

private:
    void Initialize() override;
    // Also called when the player returns to the game, because purchases may have been completed outside it.
    void Init();
    void OnInitialized();
    void OnInitializeFailed() { isInitInProgress = false; }
    void OnPurchased(const PurchaseService::Purchase& purchase);
    void OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason);
    void OnPurchaseDeferred(const std::string& productId);

    // Delivers everything that was paid for, including earlier purchases whose contents were unknown and purchases from
    // other progress that was given up for this one.
    void DeliverPaid();
    void Deliver(PurchaseOrder order, bool isTransferred);
    void NotifyDelivered(const PurchaseOutcome& order, bool isTransferred);
    void ShowProcessing(bool on);
    Routine WaitForStore(WeakRef<SceneObject> cover);
    // Calls back the screen that waits for this product, if there is one.
    void EndPurchase(const PurchaseOutcome& outcome);
    bool IsAwaited(const std::string& productId) const { return buyer && buyer->order.ProductId == productId; }
    // Returns the order that the waiting screen has shown. If no screen is waiting, creates the order from the
    // documents.
    PurchaseOrder OrderFor(const std::string& productId) const;

    struct Buyer {
        PurchaseOrder order;
        Callback callback;
    };
    std::optional<Buyer> buyer;
    WeakRef<SceneObject> processing;
    bool isInitInProgress = false;
    bool isInitialized = false;
};
BOOST_DESCRIBE_STRUCT(IAPManager, (Component), ())

}  // namespace brisklane
