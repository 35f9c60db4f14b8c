#pragma once

#include <functional>
#include <memory>
#include <stop_token>

#include "analytics/pipeline/AnalyticsEvent.h"
#include "analytics/pipeline/AppStateListener.h"
#include "engine/core/Task.h"

namespace brisklane {

// Divides playing time into sessions. A session ends if the game is in the background for a long time, or if the device
// sleeps for a long time. The next one starts when the player returns. Main thread only.
class SessionHandler : public std::enable_shared_from_this<SessionHandler> {
public:
    struct Configuration {
        int SessionTimeoutSeconds = 1800;
        int EngagementTrackingIntervalInSeconds = 300;
    };
    using EventPoster = std::function<void(const AnalyticsEvent&)>;  // called on any thread

    SessionHandler(Configuration configuration, std::shared_ptr<EventFields> fields, EventPoster post);

    void Begin(AppStateListener& listener);
    void OnNewSession();

private:
    void OnAppResumedEvent(bool appResumed);
    void CheckSessionTimeout();
    void PostUserEngagementEvent() const;
    static Task<> TrackEngagement(std::shared_ptr<SessionHandler> self, std::stop_token stop);

    const Configuration configuration;
    const std::shared_ptr<EventFields> fields;
    const EventPoster post;

    std::chrono::milliseconds lastInForeground{};
    bool appInBackground = false;
    std::stop_source engagementTracker;
};

}  // namespace brisklane
