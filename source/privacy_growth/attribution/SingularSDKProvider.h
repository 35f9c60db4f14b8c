#pragma once

#include <boost/describe/class.hpp>
#include <deque>
#include <functional>
#include <mutex>

#include "privacy_growth/attribution/BaseProvider.h"

namespace brisklane {

// Key and secret are those of the maker's account at the service.
struct UserAttributionConfiguration {
    bool Debug = false;
    std::string ApiKey;
    std::string ApiSecret;
};
BOOST_DESCRIBE_STRUCT(UserAttributionConfiguration, (), (Debug, ApiKey, ApiSecret))

class SingularThreadException : public Exception {
public:
    SingularThreadException() : Exception("API called on a different thread. This is not supported.") {}
};

// Speaks to the attribution service, which is not even started before the player has consented. What is tracked without
// consent is lost. The service hears of everything on the main thread: what others track waits there for a frame of its
// own, unless the player leaves, refuses or ends the game before.
class SingularSDKProvider : public BaseProvider {
public:
    using BaseProvider::BaseProvider;

    bool IsValidInstance() const override { return true; }
    void Initialize(const std::string& text, AttributionUser newUser) override;

    void TrackEvent(const std::string& name, const Value::Map& data) override;
    void TrackIAP(double price, const std::string& currency) override;
    // Throws ArgumentException without a currency.
    void TrackCustomRevenue(const AttributionSdk::CustomRevenue& revenue) override;
    void TrackAdRevenue(const AttributionSdk::AdData& data) override;
    // These three throw SingularThreadException on another thread.
    void ChangeUser(const AttributionUser& newUser) override;
    void SetGDPRConsent(bool given) override;
    void SetServerUninstallToken(const std::string& token) override;

private:
    using Call = std::function<void(AttributionSdk&)>;

    void StartIfAllowed();
    void Send(const char* what, Call call);
    void SendNext();
    void Take(AttributionUser newUser);

    UserAttributionConfiguration configuration;
    bool isStarted = false;
    std::string toldId;  // under which the service knows the player

    std::mutex tracking;  // guards the rest, and who the user is
    std::deque<Call> waiting;
    bool isSending = false;
};

}  // namespace brisklane
