#pragma once

#include <memory>

#include "engine/core/Singleton.h"
#include "game/interfaces/LiveEvents.h"
#include "privacy_growth/attribution/BaseProvider.h"
#include "sdk/AdRecords.h"

namespace brisklane {

// Reports which campaign brought the player to the game, and how much the player is worth. Does nothing until it has
// been started.
class UserAttributionManager : public Singleton<UserAttributionManager>, public Attribution {
public:
    // Call this once per process. Throws `UserAttributionInitException`.
    void Start(const Log& logger, AttributionUser user);
    bool IsInitialized() const { return provider != nullptr; }

    void TrackEvent(const std::string& eventName) override { TrackEvent(eventName, {}); }
    void TrackEvent(const std::string& eventName, const Value::Map& data);
    void TrackLogin() { TrackEvent("login"); }
    void TrackCompleteRegistration() { TrackEvent("complete_registration"); }
    void TrackFirstTimePurchase() { TrackEvent("first_time_purchase"); }
    void TrackIAP(double price, const std::string& currency);
    void TrackAdRevenue(const ImpressionData& seen);
    void TrackCustomRevenue(const AttributionSdk::CustomRevenue& revenue);
    // Call this when the player or the consent has changed. Returns true if the player has changed.
    bool ChangeUser(const AttributionUser& user);

    // `OnReceivedConversionData` contains the service's estimate of the player's worth, `OnReceivedAttributionData` the
    // data of a link that was opened while the game was running.
    Event<const Value::Map&> OnReceivedConversionData, OnReceivedAttributionData;
    // The data of the link that started the game. Empty if there was none.
    Value::Map ApplicationLaunchAttributionData;

private:
    [[noreturn]] void ThrowInitError(const char* reason) const;
    void ListenToLinks();
    void SendDeviceToken();

    Log log;
    std::unique_ptr<BaseProvider> provider;
    std::string userId;
};

}  // namespace brisklane
