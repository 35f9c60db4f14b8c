#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/Clock.h"
#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "engine/scene/SceneObject.h"
#include "foundation/network/BackendSettings.h"
#include "foundation/network/HttpRequester.h"

namespace brisklane {

enum class NetworkStatus {
    Invalid = -1,
    NoConnection,
    ConnectedToWIFI,
    ConnectedToData,
    ConnectedToEthernet,
    ConnectedToLoopback,
    ConnectedToOther,
};

struct NCListenerSettings {
    static constexpr const char* settingsId = "quvo.network.connection.listener";

    std::string PingHost = BackendSettings::Address();
    int PingPort = 443;
    float PingTimeoutInSeconds = 2;
    float CheckIntervalInSeconds_NoConnection = 3;
    // Grows with each successful check, up to the maximum.
    float MinCheckIntervalInSeconds_WithConnection = 3;
    float MaxCheckIntervalInSeconds_WithConnection = 30;
    float CheckInternetTaskDelayInSeconds = 0.5f;
    bool UserRequestedCheckResetsSystem = true;
    float Offline_SecondInternetCheckDelaySeconds = 0.1f;

    void MergeSettings(const NCListenerSettings& other);
};
BOOST_DESCRIBE_STRUCT(NCListenerSettings, (),
                      (PingHost, PingPort, PingTimeoutInSeconds, CheckIntervalInSeconds_NoConnection,
                       MinCheckIntervalInSeconds_WithConnection, MaxCheckIntervalInSeconds_WithConnection,
                       CheckInternetTaskDelayInSeconds, UserRequestedCheckResetsSystem,
                       Offline_SecondInternetCheckDelaySeconds))

// Estimates the server's time from its last reply.
class ServerTimeHelper {
public:
    void UpdateServerTime(std::optional<UtcTime> time);
    // No value before the first reply.
    std::optional<UtcTime> Now() const;
    // Converts a time of the server to this device's clock. The result only differs if one of the clocks is wrong.
    UtcTime ToDevice(UtcTime servers) const;

private:
    std::optional<UtcTime> serverTime;
    std::chrono::milliseconds receivedAt{};
};

// Forwards app events to objects that aren't components.
class AppStateCallback : public Component {
public:
    std::function<void(bool)> OnAppPaused;
    std::function<void()> OnAppQuit;

    void AppPaused(bool paused) override;
    void AppQuit() override;
};
BOOST_DESCRIBE_STRUCT(AppStateCallback, (Component), ())

// Checks regularly whether the internet is available, by sending requests to a server. Reports that it's unavailable
// until the first reply. Main thread only.
class NetworkConnectionListener : public Singleton<NetworkConnectionListener> {
public:
    bool IsInternetAvailable() const { return isInternetAvailable; }
    NetworkStatus CurrentNetworkStatus() const { return networkStatus; }
    // The duration of the last request, or -1 if there was no reply.
    int LastInternetCheckTimeMS() const { return lastCheckTime; }
    const ServerTimeHelper& ServerTime() const { return serverTime; }

    Event<bool> InternetAvailabilityChanged;  // raised in a later frame
    Event<int> InternetChecked;               // raised after each check, with LastInternetCheckTimeMS

    // Starts the checks. They continue until the game is closed.
    void Start(std::shared_ptr<IHttpRequester> requester, std::shared_ptr<const NCListenerSettings> settings);
    // Sets the type of connection that the device reports. With NoConnection, no requests are sent.
    void SetNetworkStatus(NetworkStatus status) { networkStatus = status; }

    // Updates the server's time from a reply of the backend.
    void UpdateServerTime(const HttpResponse& response);

    // Checks the connection now and returns the result. Waits while the game is paused, and forever if the listener
    // isn't running, unless it's cancelled.
    Task<bool> ScheduleInternetConnectionCheck(std::stop_token stop = {});

private:
    Task<> PollNetworkReachability();
    Task<> PerformInternetCheck();
    Task<bool> Ping();
    void SetInternetAvailable(bool available);

    std::shared_ptr<const NCListenerSettings> settings = std::make_shared<NCListenerSettings>();
    std::shared_ptr<IHttpRequester> requester;
    std::stop_source stop;
    bool appInPause = false;
    int expBackOff = 1;
    double nextCheckTime = 0;
    bool checkDone = false;
    NetworkStatus networkStatus = NetworkStatus::Invalid;
    ServerTimeHelper serverTime;
    bool isInternetAvailable = false;
    int lastCheckTime = 0;
};

}  // namespace brisklane
