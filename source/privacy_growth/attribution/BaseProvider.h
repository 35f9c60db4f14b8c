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

// Connects the game with an attribution service. Each build contains exactly one provider, which registers itself in
// its own source file:
//
//     static const bool joined = DerivedTypes<BaseProvider, Log>::Add<OurProvider>("Quvo.UserAttribution.Ours");
//
// By default, all kinds of revenue are sent as events.
class BaseProvider {
public:
    explicit BaseProvider(Log log) : log(std::move(log)) {}
    virtual ~BaseProvider() = default;

    // True if the provider supports this device.
    virtual bool IsValidInstance() const = 0;
    // Called once, with the text of the configuration that is built into the app. Throws
    // `UserAttributionInitException`.
    virtual void Initialize(const std::string& configuration, AttributionUser newUser) = 0;

    // --- from any thread
    virtual void TrackEvent(const std::string& name, const Value::Map& data) = 0;
    virtual void TrackIAP(double price, const std::string& currency);
    virtual void TrackCustomRevenue(const AttributionSdk::CustomRevenue& revenue);
    virtual void TrackAdRevenue(const AttributionSdk::AdData& data);

    // --- main thread
    // Called when the player or the consent has changed.
    virtual void ChangeUser(const AttributionUser& newUser) { user = newUser; }
    virtual void SetGDPRConsent(bool given) { user.GDPRConsentGiven = given; }
    // The service uses this token to notice when the game is removed from the device.
    virtual void SetServerUninstallToken(const std::string& token) = 0;

protected:
    const Log log;
    AttributionUser user;
};

}  // namespace brisklane
