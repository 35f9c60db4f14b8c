#pragma once

#include <boost/describe/class.hpp>
#include <string>

#include "engine/core/Value.h"
#include "foundation/logging/Log.h"
#include "sdk/AttributionSdk.h"

namespace brisklane {

// Built into the app. Key and secret are those of the maker's account at the service.
struct UserAttributionConfiguration {
    bool Debug = false;
    std::string ApiKey;
    std::string ApiSecret;
};
BOOST_DESCRIBE_STRUCT(UserAttributionConfiguration, (), (Debug, ApiKey, ApiSecret))

struct AttributionUser {
    std::string UserID;
    bool GDPRConsentGiven = false;
};

// Speaks to the attribution service, which is not even started before the player has consented. What is tracked without
// consent is lost. Tracking may come from any thread; the service hears it on the main one.
class SingularSDKProvider {
public:
    SingularSDKProvider(Log log, UserAttributionConfiguration configuration, AttributionUser user);

    void TrackEvent(const std::string& name, const Value::Map& data = {});
    void TrackIAP(double price, const std::string& currency);
    void TrackAdRevenue(const AttributionSdk::AdData& data);
    // Main thread.
    void SetGDPRConsent(bool given);

private:
    void StartIfAllowed();
    template <class Call>
    void Send(const char* what, Call call);

    const Log log;
    const UserAttributionConfiguration configuration;
    AttributionUser user;
    bool isStarted = false;
};

}  // namespace brisklane
