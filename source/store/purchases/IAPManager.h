#pragma once

#include <optional>
#include <string>

#include "engine/scene/SceneSingleton.h"
#include "game/neighbours/Store.h"
#include "sdk/PurchaseService.h"

namespace brisklane {

struct StoreIAPItem;

// The way to the phone's store: sells its products, and gives the player what was paid for, exactly once, whether a
// screen still waits for it or not. The order's id is saved with the goods, in one write; only once that is safe is the
// purchase confirmed.
class IAPManager : public SceneSingleton<IAPManager>, public Purchases {
public:
    // With the catalogue as it stands.
    static void CreateObject() { Ensure("IAPManager").Init(); }

    void OnPurchaseClicked(const std::string& productId, Callback callback, const std::string& placement) override;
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

    // Whether the player has it for good: on the disk.
    bool ProcessPurchase(const PurchaseService::Purchase& purchase);
    void Deliver(const std::string& productId, const std::string& orderId);
    void TellDelivered(const std::string& productId);
    void ThankLater();
    void CountSale(const StoreIAPItem& item, const std::string& orderId);
    // Gives what was paid for before the catalogue knew it.
    void DeliverKept();
    // Whether the player has the goods now.
    bool DeliverKept(const StoreIAPItem& item, const std::string& orderId);
    void ShowProcessing(bool on);
    // The answer to the screen that waits for this product, if one does.
    void EndPurchase(const PurchaseOutcome& outcome);

    struct Buyer {
        std::string productId;
        Callback callback;
    };
    std::optional<Buyer> buyer;
    std::string placement;
    Ref<SceneObject> processing;
    bool isInitInProgress = false;
    bool isInitialized = false;
};
BOOST_DESCRIBE_STRUCT(IAPManager, (Component), ())

}  // namespace brisklane
