#pragma once

#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

// The service on the phone that finds out which campaign brought the player, and what the player is worth to it. Main
// thread only.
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
        Value::Map Details;  // what is known of the advert, by the service's own names
    };

    // Money from elsewhere than the phone's store, perhaps for a product.
    struct CustomRevenue {
        std::string EventName;
        std::string Currency;
        double Amount = 0;
        std::string ProductSKU;  // "": for none; then the rest counts for nothing
        std::string ProductName = {};
        std::string ProductCategory = {};
        int ProductQuantity = 0;
        double ProductPrice = 0;
    };

    // The one of this device: a simulation.
    static AttributionSdk& Instance();
    virtual ~AttributionSdk() = default;

    // Once, before anything else.
    virtual void Start(const Configuration& configuration) = 0;
    // Another one than at the start plays now; "" for nobody who may be known.
    virtual void SetCustomUserId(const std::string& id) = 0;
    virtual void RegisterAppForAdNetworkAttribution() = 0;
    virtual std::optional<int> ConversionValue() const = 0;
    Event<int> ConversionValueUpdated;
    // The parameters of the link that led the player to the store, which the phone could not hand over: found out some
    // time after the start.
    Event<const Value::Map&> DeferredLinkFound;

    virtual void SendEvent(const std::string& name, const Value::Map& attributes) = 0;
    virtual void Revenue(const std::string& currency, double amount) = 0;
    virtual void SendCustomRevenue(const CustomRevenue& revenue) = 0;
    virtual void AdRevenue(const AdData& data) = 0;

    // The address for messages to this device; it ends when the game is removed.
    virtual void SetDeviceToken(const std::string& token) = 0;
    virtual void StopAllTracking() = 0;
    virtual void ResumeAllTracking() = 0;
};

}  // namespace brisklane
