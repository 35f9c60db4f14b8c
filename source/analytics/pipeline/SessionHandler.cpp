/*
 * Turns app state changes and frames into session starts and engagement events. `Begin` opens the
 * first session and subscribes. After that, returning to the game and each foreground frame call
 * `CheckSessionTimeout`, which opens a new session if the gap was too long. Each new session
 * replaces the engagement loop of the last one.
 */
#include "analytics/pipeline/SessionHandler.h"

#include "analytics/pipeline/Repeat.h"
#include "engine/core/Clock.h"
#include "engine/data/Preferences.h"

namespace brisklane {

SessionHandler::SessionHandler(Configuration configuration, std::shared_ptr<EventFields> fields, EventPoster post)
    : configuration(configuration), fields(std::move(fields)), post(std::move(post)) {}

void SessionHandler::Begin(AppStateListener& listener) {
    lastInForeground = Clock::Uptime();
    OnNewSession();
    // The listeners share ownership, so the handler must already belong to a `shared_ptr`.
    const auto self = shared_from_this();
    // Leaving the foreground raises both events, and so does returning. The second event has no effect.
    listener.OnAppFocus.Add([self](bool focused) { self->OnAppResumedEvent(focused); });
    listener.OnAppPaused.Add([self](bool paused) { self->OnAppResumedEvent(!paused); });
    listener.OnFrame.Add([self] {
        if (!self->appInBackground) self->CheckSessionTimeout();
    });
    listener.OnAppQuit.Add([self] { self->engagementTracker.request_stop(); });
}

void SessionHandler::OnNewSession() {
    fields->SessionTime.Restart();
    fields->SetCore("session_id", AnalyticsEvent::GetEventTime());
    fields->SetCore("session_no", Preferences::Increment("AnalyticsPackage_SessionNo"));
    // Posted after the fields are set, so that they already describe the new session.
    post(AnalyticsEvent("session_start", {}, WithDevice | OnCallersThread));

    engagementTracker.request_stop();
    // A stopped source can't be reused, so the new loop needs its own.
    engagementTracker = std::stop_source();
    TrackEngagement(shared_from_this(), engagementTracker.get_token());
}

void SessionHandler::OnAppResumedEvent(bool appResumed) {
    const bool wasInBackground = std::exchange(appInBackground, !appResumed);
    if (appResumed) {
        // Checked first, so an expired session is replaced before its time runs on.
        CheckSessionTimeout();
        fields->SessionTime.Start();
    } else {
        if (!wasInBackground) {
            PostUserEngagementEvent();  // the process may be killed right after this call
            lastInForeground = Clock::Uptime();
        }
        fields->SessionTime.Stop();
    }
}

void SessionHandler::CheckSessionTimeout() {
    // Reads and renews the mark in one step. Frames keep the gap short; with the default limit,
    // 1801 seconds start a session, but exactly 1800 don't.
    const auto away = Clock::Uptime() - std::exchange(lastInForeground, Clock::Uptime());
    if (away > std::chrono::seconds(configuration.SessionTimeoutSeconds)) OnNewSession();
}

void SessionHandler::PostUserEngagementEvent() const {
    post(AnalyticsEvent("user_engagement", {}, WithDevice | OnCallersThread));
}

// With the default interval, events are due about 1, 301 and 601 seconds after the session starts.
Task<> SessionHandler::TrackEngagement(std::shared_ptr<SessionHandler> self, std::stop_token stop) {
    const auto postOnWorker = [self] {
        if (!self->appInBackground) RunOnWorker([self] { self->PostUserEngagementEvent(); });
    };
    try {
        AWAIT(Delay(1, stop));
    } catch (const TaskCanceledException&) {
        co_return;
    }
    postOnWorker();
    RepeatEvery(self->configuration.EngagementTrackingIntervalInSeconds, postOnWorker, stop);
}

}  // namespace brisklane
