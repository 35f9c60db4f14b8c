#pragma once

#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

// The SDK that finds out which ad campaign brought the player, and how much the player spends. Main thread only.
class AttributionSdk {
public:
    struct Configuration {
        std::string ApiKey;
        std::string ApiSecret;
        std::string CustomUserId;
        bool EnableLogging = false;
        int SessionTimeoutInSec = 0;
    };
    struct AdData {
        std::string Platform;
        std::string Currency;
        float Revenue = 0;
        Value::Map Details;  // facts about the ad, by the names of the SDK
    };

    // Revenue from outside the app store, optionally for a product.
    struct CustomRevenue {
        std::string EventName;
        std::string Currency;
        double Amount = 0;
        std::string ProductSKU;  // if empty, the members below are ignored
        std::string ProductName = {};
        std::string ProductCategory = {};
        int ProductQuantity = 0;
        double ProductPrice = 0;
    };

    static AttributionSdk& Instance();
    virtual ~AttributionSdk() = default;

    // Call this once, before any other function.
    virtual void Start(const Configuration& configuration) = 0;
    // Call this when the player changes. Pass "" if the new player must not be identified.
    virtual void SetCustomUserId(const std::string& id) = 0;
    virtual void RegisterAppForAdNetworkAttribution() = 0;
    virtual std::optional<int> ConversionValue() const = 0;
    Event<int> ConversionValueUpdated;
    // Parameters of the link that led the player to the app store. Raised some time after the start, because the device
    // can't pass them to the game directly.
    Event<const Value::Map&> DeferredLinkFound;

    virtual void SendEvent(const std::string& name, const Value::Map& attributes) = 0;
    virtual void Revenue(const std::string& currency, double amount) = 0;
    virtual void SendCustomRevenue(const CustomRevenue& revenue) = 0;
    virtual void AdRevenue(const AdData& data) = 0;

    // The address for push messages to this device. It becomes invalid when the game is uninstalled.
    virtual void SetDeviceToken(const std::string& token) = 0;
    virtual void StopAllTracking() = 0;
    virtual void ResumeAllTracking() = 0;
};

}  // namespace brisklane
