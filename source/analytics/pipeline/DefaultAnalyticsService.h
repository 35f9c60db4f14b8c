#pragma once

#include <atomic>
#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <set>

#include "analytics/pipeline/AnalyticsEvent.h"
#include "analytics/pipeline/PersistentAnalyticsEventLog.h"

namespace brisklane {

// Accepts events from any thread, writes them to the log on one worker thread at a time, and decides when the backend
// sends them.
class DefaultAnalyticsService : public std::enable_shared_from_this<DefaultAnalyticsService> {
public:
    DefaultAnalyticsService(std::shared_ptr<PersistentAnalyticsEventLog> eventLog, std::shared_ptr<EventFields> fields,
                            Log logger, int autoFlushDelayInSeconds);

    // Until this is called, events are only stored. If `startAutoFlush` is set, events are sent immediately, and then
    // at regular intervals. `eventsToTriggerFlush` replaces the default list of events that are sent as soon as they
    // are on the disk. All other events wait for the next full chunk or the timer.
    void SetupBackend(std::shared_ptr<IBackend> backend, bool startAutoFlush,
                      const std::vector<std::string>& eventsToTriggerFlush);
    // Only throws if the event is too large and has the trait OnCallersThread.
    void PostEvent(const AnalyticsEvent& event);
    // Starts sending, unless there is nothing to send or the backend is already sending.
    void Flush();
    // Drops all events that haven't been sent, even those that are being written or sent at the moment. Main thread
    // only.
    void DropEvents();
    // Permanently stops sending. After that, only events with the trait OnCallersThread are still stored.
    void Shutdown() { stop.request_stop(); }

    bool InFlush() const { return inFlush; }
    ProcessAnalyticsEventsResponse LastFlushServerResponse() const { return lastFlushServerResponse; }
    int ChunksStarted() const { return chunksStarted; }
    // Why a chunk was last rejected or couldn't be stored. Empty if there was no failure yet.
    std::string LastFailure() const;
    // The events that the collector hasn't accepted yet, oldest first.
    Value::List PendingEvents() const;

private:
    struct Line {
        std::string json;
        bool flushes;
        int drops;  // how often DropEvents had been called when the event was posted
    };
    void Append(const Line& line);
    void AppendQueued();
    void RecordFailure(const std::exception_ptr& error);
    static Task<> RunFlush(std::shared_ptr<DefaultAnalyticsService> self);

    const std::shared_ptr<PersistentAnalyticsEventLog> eventLog;
    const std::shared_ptr<EventFields> fields;
    const Log logger;
    const int autoFlushDelay;
    std::stop_source stop;
    // Only changed before other threads post their first event.
    std::set<std::string> eventsThatTriggerFlush{"ad_impression", "bootstrap_end", "bootstrap_start", "session_data",
                                                 "session_start", "transaction",   "user_engagement", "xp_click"};

    std::shared_ptr<IBackend> backend;  // main thread
    std::atomic<bool> hasBackend = false;
    std::atomic<bool> inFlush = false;
    std::atomic<ProcessAnalyticsEventsResponse> lastFlushServerResponse = ProcessAnalyticsEventsResponse::None;

    std::atomic<int> chunksStarted = 0;

    mutable std::mutex failureLock;
    std::string lastFailure;

    std::mutex dropLock;  // makes sure that no event is written after it was dropped
    std::atomic<int> drops = 0;
    std::optional<LinkedStopSource> flushing;  // main thread

    std::mutex queueLock;
    std::deque<Line> queue;
    bool isAppending = false;
};

}  // namespace brisklane
