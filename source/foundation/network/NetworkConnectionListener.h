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
    // Grows by itself with every check that finds a connection, up to the maximum.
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

// The server's clock, as told by its last answer.
class ServerTimeHelper {
public:
    void UpdateServerTime(std::optional<Moment> time);
    // None before the first answer.
    std::optional<Moment> Now() const;
    // What this device's clock shows at a moment of the server's: the same, unless one of them is wrong.
    Moment ToDevice(Moment servers) const;

private:
    std::optional<Moment> serverTime;
    std::chrono::milliseconds heardAt{};
};

// Hands the app's notices on to who is no component.
class AppStateCallback : public Component {
public:
    std::function<void(bool)> OnAppPaused;
    std::function<void()> OnAppQuit;

    void AppPaused(bool paused) override;
    void AppQuit() override;
};
BOOST_DESCRIBE_STRUCT(AppStateCallback, (Component), ())

// Whether the internet can be reached, found out by asking a server now and then; no before the first answer. Main
// thread.
class NetworkConnectionListener : public Singleton<NetworkConnectionListener> {
public:
    bool IsInternetAvailable() const { return isInternetAvailable; }
    NetworkStatus CurrentNetworkStatus() const { return networkStatus; }
    // How long the last question took; -1 when no answer came.
    int LastInternetCheckTimeMS() const { return lastCheckTime; }
    const ServerTimeHelper& ServerTime() const { return serverTime; }

    Event<bool> InternetAvailabilityChanged;  // in a later frame
    Event<int> InternetChecked;               // LastInternetCheckTimeMS, for analytics

    // Checks from now on, for the rest of the process.
    void Start(std::shared_ptr<IHttpRequester> requester, std::shared_ptr<const NCListenerSettings> settings);
    // What the device says about its line. Without one, no server is asked.
    void SetNetworkStatus(NetworkStatus status) { networkStatus = status; }

    // Takes the time of an answer that is the backend's own.
    void Hear(const HttpResponse& answer);

    // Has the next check made at once and answers what it finds. Ends early only by being cancelled.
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
