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

// Takes events from any thread, lets one worker at a time write them to the log, and decides when the backend sends.
class DefaultAnalyticsService : public std::enable_shared_from_this<DefaultAnalyticsService> {
public:
    DefaultAnalyticsService(std::shared_ptr<PersistentAnalyticsEventLog> eventLog, std::shared_ptr<EventFields> fields,
                            Log logger, int autoFlushDelayInSeconds);

    // Until then events are only kept. The timer begins with a flush. Names given here replace those of the events that
    // are sent as soon as they are on the disk; the others go with the next chunk or the timer.
    void SetupBackend(std::shared_ptr<IBackend> backend, bool startAutoFlush,
                      const std::vector<std::string>& eventsToTriggerFlush);
    // Fails only for an event that is too large and has the trait OnCallersThread.
    void PostEvent(const AnalyticsEvent& event);
    // Asks the backend to send, unless there is nothing to send or it is already at it.
    void Flush();
    // Of all events so far none is sent any more, not even one that is on its way to the disk or the collector. Main
    // thread.
    void DropEvents();
    // For good: nothing is sent any more, and of later events only those with the trait OnCallersThread are kept.
    void Shutdown() { stop.request_stop(); }

    bool InFlush() const { return inFlush; }
    ProcessAnalyticsEventsResponse LastFlushServerResponse() const { return lastFlushServerResponse; }
    int ChunksBegun() const { return chunksBegun; }
    // Why the last chunk was not accepted or could not be stored; empty while all went well.
    std::string LastFailure() const;
    // What the collector has not accepted yet, oldest first.
    Value::List KeptEvents() const;

private:
    struct Line {
        std::string json;
        bool flushes;
        int drops;  // how often DropEvents had been called when it was posted
    };
    void Append(const Line& line);
    void AppendQueued();
    void NoteFailure(const std::exception_ptr& error);
    static Task<> RunFlush(std::shared_ptr<DefaultAnalyticsService> self);

    const std::shared_ptr<PersistentAnalyticsEventLog> eventLog;
    const std::shared_ptr<EventFields> fields;
    const Log logger;
    const int autoFlushDelay;
    std::stop_source stop;
    // Changes before the first event that other threads post.
    std::set<std::string> eventsThatTriggerFlush{"ad_impression", "bootstrap_end", "bootstrap_start", "session_data",
                                                 "session_start", "transaction",   "user_engagement", "xp_click"};

    std::shared_ptr<IBackend> backend;  // main thread
    std::atomic<bool> hasBackend = false;
    std::atomic<bool> inFlush = false;
    std::atomic<ProcessAnalyticsEventsResponse> lastFlushServerResponse = ProcessAnalyticsEventsResponse::None;

    std::atomic<int> chunksBegun = 0;

    mutable std::mutex failureLock;
    std::string lastFailure;

    std::mutex dropLock;  // an event is written before all are dropped, or not at all
    std::atomic<int> drops = 0;
    std::optional<LinkedStopSource> flushing;  // main thread

    std::mutex queueLock;
    std::deque<Line> queue;
    bool isAppending = false;
};

}  // namespace brisklane
