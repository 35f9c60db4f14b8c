#pragma once

#include <optional>
#include <string>

#include "engine/scene/SceneSingleton.h"
#include "game/interfaces/Store.h"
#include "sdk/PurchaseService.h"

namespace brisklane {

// The way to the phone's store: sells its products, and gives the player what was paid for, exactly once, whether a
// screen still waits for it or not. The order's id is saved with the goods, in one write; only once that is safe is the
// purchase confirmed.
class IAPManager : public SceneSingleton<IAPManager>, public Purchases {
public:
    // Starts the store with the catalogue as it stands now.
    static void CreateObject() { Ensure("IAPManager").Init(); }

    void OnPurchaseClicked(PurchaseOrder shown, Callback callback) override;
    bool IsBuying() override { return buyer.has_value(); }
    std::string GetProductPriceString(const std::string& productId) override;

    void AppFocused(bool focused) override;

private:
    void Initialize() override;
    // Again whenever the player comes back: purchases may have been completed outside.
    void Init();
    void OnInitialized();
    void OnInitializeFailed() { isInitInProgress = false; }
    void OnPurchased(const PurchaseService::Purchase& purchase);
    void OnPurchaseFailed(const std::string& productId, PurchaseFailureReason reason);
    void OnPurchaseDeferred(const std::string& productId);

    // All that was paid for: now, before the documents knew what it gives, or in a progress that was given up for this
    // one.
    void DeliverPaid();
    void Deliver(PurchaseOrder order, bool isBrought);
    void TellDelivered(const PurchaseOutcome& order, bool isBrought);
    void ShowProcessing(bool on);
    Routine AwaitAnswer(WeakRef<SceneObject> cover);
    // The answer to the screen that waits for this product, if one does.
    void EndPurchase(const PurchaseOutcome& outcome);
    bool IsAwaited(const std::string& productId) const { return buyer && buyer->order.ProductId == productId; }
    // The order of the product as the waiting screen has shown it; if none waits, as the documents tell it.
    PurchaseOrder Ordered(const std::string& productId) const;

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
