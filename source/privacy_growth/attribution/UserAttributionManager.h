#pragma once

#include <optional>

#include "engine/core/Singleton.h"
#include "game/neighbours/LiveEvents.h"
#include "privacy_growth/attribution/SingularSDKProvider.h"
#include "sdk/AdvertRecords.h"

namespace brisklane {

class UserAttributionInitException : public Exception {
    using Exception::Exception;
};

// Tells the maker which campaign brought the player and what the player is worth afterwards. Until it has started
// nothing is told.
class UserAttributionManager : public Singleton<UserAttributionManager>, public Attribution {
public:
    // Once a process; throws UserAttributionInitException.
    void Start(const Log& logger, AttributionUser user);
    bool IsInitialized() const { return provider.has_value(); }

    void TrackEvent(const std::string& eventName) override { TrackEvent(eventName, {}); }
    void TrackEvent(const std::string& eventName, const Value::Map& data);
    void TrackLogin() { TrackEvent("login"); }
    void TrackCompleteRegistration() { TrackEvent("complete_registration"); }
    void TrackFirstTimePurchase() { TrackEvent("first_time_purchase"); }
    void TrackIAP(double price, const std::string& currency);
    void TrackAdRevenue(const ImpressionData& seen);
    void SetGDPRConsent(bool given);

private:
    [[noreturn]] void Refuse(const char* reason) const;
    void FollowLinks();

    Log log;
    std::optional<SingularSDKProvider> provider;
};

}  // namespace brisklane
