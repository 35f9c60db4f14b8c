#pragma once

#include <string>

#include "engine/core/Value.h"
#include "foundation/logging/Log.h"
#include "sdk/AttributionSdk.h"

namespace brisklane {

class UserAttributionInitException : public Exception {
    using Exception::Exception;
};

struct AttributionUser {
    std::string UserID;
    bool GDPRConsentGiven = false;
};

// Tells one attribution service of the player. A build takes along exactly one of them, which joins in its own source:
//
//     static const bool joined = DerivedTypes<BaseProvider, Log>::Add<OurProvider>("Quvo.UserAttribution.Ours");
//
// Whoever has no special call for a kind of revenue sends it as an event.
class BaseProvider {
public:
    explicit BaseProvider(Log log) : log(std::move(log)) {}
    virtual ~BaseProvider() = default;

    // Whether it works on this device.
    virtual bool IsValidInstance() const = 0;
    // Once, with the text of the configuration that is built into the app. Throws UserAttributionInitException.
    virtual void Initialize(const std::string& configuration, AttributionUser newUser) = 0;

    // --- from any thread
    virtual void TrackEvent(const std::string& name, const Value::Map& data) = 0;
    virtual void TrackIAP(double price, const std::string& currency);
    virtual void TrackCustomRevenue(const AttributionSdk::CustomRevenue& revenue);
    virtual void TrackAdRevenue(const AttributionSdk::AdData& data);

    // --- main thread
    // Another player than before, or another consent.
    virtual void ChangeUser(const AttributionUser& newUser) { user = newUser; }
    virtual void SetGDPRConsent(bool given) { user.GDPRConsentGiven = given; }
    // By which the service notices that the game was removed from the device.
    virtual void SetServerUninstallToken(const std::string& token) = 0;

protected:
    const Log log;
    AttributionUser user;
};

}  // namespace brisklane
