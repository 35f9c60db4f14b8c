#pragma once

#include <boost/describe/class.hpp>
#include <deque>
#include <functional>
#include <mutex>

#include "privacy_growth/attribution/BaseProvider.h"

namespace brisklane {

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

// Sends events to the attribution service. The SDK isn't started until the player has consented; without consent,
// events are discarded. The SDK is called only on the main thread, so events from other threads wait, and each is sent
// in a frame of its own. Waiting events are discarded if another player takes over or the consent is withdrawn.
class SingularSDKProvider : public BaseProvider {
public:
    using BaseProvider::BaseProvider;

    bool IsValidInstance() const override { return true; }
    void Initialize(const std::string& text, AttributionUser newUser) override;

    void TrackEvent(const std::string& name, const Value::Map& data) override;
    void TrackIAP(double price, const std::string& currency) override;
    // Throws `ArgumentException` if there is no currency.
    void TrackCustomRevenue(const AttributionSdk::CustomRevenue& revenue) override;
    void TrackAdRevenue(const AttributionSdk::AdData& data) override;
    // `ChangeUser`, `SetGDPRConsent` and `SetServerUninstallToken` throw `SingularThreadException` on any thread except
    // the main one.
    void ChangeUser(const AttributionUser& newUser) override;
    void SetGDPRConsent(bool given) override;
    void SetServerUninstallToken(const std::string& token) override;

private:
    using Call = std::function<void(AttributionSdk&)>;

    void StartIfAllowed();
    void Send(const char* what, Call call);
    void SendNext();
    void SetUser(AttributionUser newUser);

    UserAttributionConfiguration configuration;
    bool isStarted = false;
    std::string reportedId;  // the player's id as the service knows it

    std::mutex tracking;  // guards `waiting`, `isSending` and `user`
    std::deque<Call> waiting;
    bool isSending = false;
};

}  // namespace brisklane
