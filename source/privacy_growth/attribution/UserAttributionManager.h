#pragma once

#include <memory>

#include "engine/core/Singleton.h"
#include "game/interfaces/LiveEvents.h"
#include "privacy_growth/attribution/BaseProvider.h"
#include "sdk/AdRecords.h"

namespace brisklane {

// Tells the maker which campaign brought the player and what the player is worth afterwards. Until it has started
// nothing is told.
class UserAttributionManager : public Singleton<UserAttributionManager>, public Attribution {
public:
    // Once a process; throws UserAttributionInitException.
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
    // Who plays now, as far as the service may know. True for another one than before.
    bool ChangeUser(const AttributionUser& user);

    // What the service has found out of the player's worth, and what a link into the running game tells of where the
    // player comes from.
    Event<const Value::Map&> OnReceivedConversionData, OnReceivedAttributionData;
    // What the link that started the game tells of where the player comes from; empty without such a link.
    Value::Map ApplicationLaunchAttributionData;

private:
    [[noreturn]] void Refuse(const char* reason) const;
    void FollowLinks();
    void SendDeviceToken();

    Log log;
    std::unique_ptr<BaseProvider> provider;
    std::string userId;  // of the last player
};

}  // namespace brisklane
