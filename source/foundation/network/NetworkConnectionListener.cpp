/*
 * Polls a server to find out whether the internet is reachable, and estimates the server's clock
 * from its replies. Start launches PollNetworkReachability, which wakes up at short intervals and
 * runs PerformInternetCheck when nextCheckTime has come and the app isn't paused.
 * ScheduleInternetConnectionCheck sends nothing itself: it makes the loop's next check due and
 * waits for checkDone. These coroutines share their fields without locks, so they must all run on
 * one thread.
 */
#include "foundation/network/NetworkConnectionListener.h"

#include <algorithm>
#include <boost/algorithm/string/trim.hpp>
#include <cmath>
#include <curl/curl.h>

#include "engine/core/Records.h"
#include "engine/scene/Describe.h"
#include "foundation/network/StopAfter.h"

namespace brisklane {

DESCRIBE_COMPONENT(AppStateCallback);

namespace {

// Enough to reach the longest interval of the default settings.
constexpr int maxExpBackOff = 10;

std::optional<UtcTime> DateOf(const HttpResponse& response) {
    const std::string* text = response.Header("Date");
    // curl_getdate also returns -1 for text it can't read, so a missing and a malformed header are
    // treated alike.
    const std::time_t seconds = text ? curl_getdate(text->c_str(), nullptr) : -1;
    if (seconds == -1) return {};
    return UtcTime(std::chrono::seconds(seconds));
}

}  // namespace

void NCListenerSettings::MergeSettings(const NCListenerSettings& other) {
    if (!boost::trim_copy(other.PingHost).empty()) PingHost = other.PingHost;
    if (!PingHost.starts_with("http")) PingHost = "https://" + PingHost;

    // Zero and negative numbers count as not set, and keep the current value.
    const auto takePositive = [](auto& value, auto given) {
        if (given > 0) value = given;
    };
    takePositive(PingPort, other.PingPort);
    takePositive(PingTimeoutInSeconds, other.PingTimeoutInSeconds);
    takePositive(CheckIntervalInSeconds_NoConnection, other.CheckIntervalInSeconds_NoConnection);
    takePositive(MinCheckIntervalInSeconds_WithConnection, other.MinCheckIntervalInSeconds_WithConnection);
    takePositive(MaxCheckIntervalInSeconds_WithConnection, other.MaxCheckIntervalInSeconds_WithConnection);
    takePositive(CheckInternetTaskDelayInSeconds, other.CheckInternetTaskDelayInSeconds);
    // The last two are copied as they are, because false and 0 are valid choices.
    UserRequestedCheckResetsSystem = other.UserRequestedCheckResetsSystem;
    Offline_SecondInternetCheckDelaySeconds = other.Offline_SecondInternetCheckDelaySeconds;
}

void ServerTimeHelper::UpdateServerTime(std::optional<UtcTime> time) {
    // A reply without a usable date keeps the previous estimate.
    if (!time) return;
    serverTime = time;
    // Measured by uptime, so that changing the device's date doesn't shift the estimate.
    receivedAt = Clock::Uptime();
}
std::optional<UtcTime> ServerTimeHelper::Now() const {
    if (!serverTime) return {};
    return *serverTime + (Clock::Uptime() - receivedAt);
}
UtcTime ServerTimeHelper::ToDevice(UtcTime servers) const {
    // Ignore small differences: replies take some time, and only contain whole seconds.
    constexpr std::chrono::minutes least(1);
    const std::optional<UtcTime> now = Now();
    // Positive if the device is ahead. If it shows 12:10 when the server has 12:00, a server time
    // of 15:00 becomes 15:10. With a difference of 30 seconds, it stays 15:00.
    const Ticks ahead = now ? Clock::UtcNow() - *now : Ticks(0);
    return abs(ahead) > least ? servers + ahead : servers;
}

void AppStateCallback::AppPaused(bool paused) {
    if (OnAppPaused) OnAppPaused(paused);
}
void AppStateCallback::AppQuit() {
    if (OnAppQuit) OnAppQuit();
}

void NetworkConnectionListener::Start(std::shared_ptr<IHttpRequester> newRequester,
                                      std::shared_ptr<const NCListenerSettings> newSettings) {
    // A requester is only set here, so it also serves as the sign that the listener is running.
    if (requester) throw InvalidOperationException("The listener is already running.");
    requester = std::move(newRequester);
    settings = std::move(newSettings);

    SceneObject& object = SceneObject::Create("NetworkConnectionListener");
    object.KeepAcrossScenes();
    AppStateCallback& notices = object.Add<AppStateCallback>();
    // Both callbacks keep a plain pointer to the listener, so it must outlive the component.
    notices.OnAppPaused = [this](bool paused) { appInPause = paused; };
    notices.OnAppQuit = [this] { stop.request_stop(); };
    PollNetworkReachability();
}

Task<> NetworkConnectionListener::PollNetworkReachability() {
    // Makes the first check due immediately.
    nextCheckTime = Clock::RealTime();
    while (!stop.stop_requested()) {
        if (!appInPause && Clock::RealTime() >= nextCheckTime) {
            // Awaited, so two checks never overlap.
            AWAIT(PerformInternetCheck());
            InternetChecked(lastCheckTime);
        }
        // Short pauses, instead of one until nextCheckTime, let a requested check or the end of an
        // app pause take effect soon.
        const Task<> pause = Delay(settings->CheckInternetTaskDelayInSeconds, stop.get_token());
        try {
            co_await pause;
        } catch (const OperationCanceledException&) {
            break;
        }
    }
}

Task<> NetworkConnectionListener::PerformInternetCheck() {
    bool online = AWAIT(Ping());
    if (!online && isInternetAvailable) {
        // Try again, because a single lost reply doesn't mean that the connection is lost.
        AWAIT(Delay(settings->Offline_SecondInternetCheckDelaySeconds));
        online = AWAIT(Ping());
    }
    // The device may have lost its connection during the waits above, which makes an earlier reply
    // worthless.
    if (networkStatus == NetworkStatus::NoConnection) online = false;

    if (online) {
        // The interval grows linearly. With the defaults, successful checks are followed by 3, 6,
        // 9 and finally 30 seconds.
        nextCheckTime = Clock::RealTime() + std::min(settings->MinCheckIntervalInSeconds_WithConnection * expBackOff,
                                                     settings->MaxCheckIntervalInSeconds_WithConnection);
        expBackOff = std::min(expBackOff + 1, maxExpBackOff);
    } else {
        nextCheckTime = Clock::RealTime() + settings->CheckIntervalInSeconds_NoConnection;
        expBackOff = 1;
    }
    SetInternetAvailable(online);
    // Set after the result, because ScheduleInternetConnectionCheck reads the result as soon as it
    // sees this.
    checkDone = true;
}

Task<bool> NetworkConnectionListener::Ping() {
    if (networkStatus == NetworkStatus::NoConnection) co_return false;
    const double start = Clock::RealTime();
    try {
        // Stops the request at the timeout or when the game quits. Time spent in the requester's
        // queue counts too.
        const LinkedStopSource limit = StopAfter(settings->PingTimeoutInSeconds, stop.get_token());
        const HttpResponse response = AWAIT(requester->Request({.Uri = settings->PingHost}, limit.Token()));
        lastCheckTime = static_cast<int>(std::lround((Clock::RealTime() - start) * 1000));
        // An error status counts as offline, although lastCheckTime then holds a real duration.
        if (response.IsSuccess()) UpdateServerTime(response);
        co_return response.IsSuccess();
    } catch (const std::exception&) {
        // The requester has already logged the reason.
        lastCheckTime = -1;
        co_return false;
    }
}

void NetworkConnectionListener::SetInternetAvailable(bool available) {
    if (std::exchange(isInternetAvailable, available) == available) return;
    MainQueue::Post([this, available] {
        // Tested when the posted call runs, because the game may have begun to quit in the
        // meantime.
        if (!stop.stop_requested()) InternetAvailabilityChanged(available);
    });
}

void NetworkConnectionListener::UpdateServerTime(const HttpResponse& response) {
    serverTime.UpdateServerTime(DateOf(response));
}

Task<bool> NetworkConnectionListener::ScheduleInternetConnectionCheck(std::stop_token cancelled) {
    // A check that's already under way also ends the wait. Cancelling ends only the wait, and the
    // check stays due.
    checkDone = false;
    nextCheckTime = Clock::RealTime();
    if (settings->UserRequestedCheckResetsSystem) expBackOff = 1;
    while (!checkDone) {
        if (cancelled.stop_requested()) throw TaskCanceledException();
        AWAIT(Yield());
    }
    co_return isInternetAvailable;
}

}  // namespace brisklane

RECORD_JSON(brisklane::NCListenerSettings)
