#pragma once

#include <functional>
#include <memory>
#include <stop_token>

#include "analytics/pipeline/AnalyticsEvent.h"
#include "analytics/pipeline/AppStateListener.h"
#include "engine/core/Task.h"

namespace brisklane {

// Measures play in sessions. A long stay in the background ends one, and so does a device that sleeps with the game in
// front; the way back begins the next. Main thread.
class SessionHandler : public std::enable_shared_from_this<SessionHandler> {
public:
    struct Configuration {
        int SessionTimeoutSeconds = 1800;
        int EngagementTrackingIntervalInSeconds = 300;
    };
    using EventPoster = std::function<void(const AnalyticsEvent&)>;  // called on any thread

    SessionHandler(Configuration configuration, std::shared_ptr<EventFields> fields, EventPoster post);

    // Opens the first session and follows the app from now on.
    void Begin(AppStateListener& listener);
    void OnNewSession();

private:
    void OnAppResumedEvent(bool appResumed);
    void BeInFront();
    void PostUserEngagementEvent() const;
    static Task<> TrackEngagement(std::shared_ptr<SessionHandler> self, std::stop_token stop);

    const Configuration configuration;
    const std::shared_ptr<EventFields> fields;
    const EventPoster post;

    std::chrono::milliseconds lastInFront{};
    bool appInBackground = false;
    std::stop_source engagementTracker;
};

}  // namespace brisklane
