/*
 * Takes events from the posting thread to the log and on to the backend. PostEvent serializes an
 * event on the calling thread, then Append writes it, either directly or from a queue that one
 * worker task empties. Flush only claims inFlush and posts RunFlush to the main queue, so one
 * flush runs at a time. DropEvents and Append compare a counter under dropLock, which discards
 * lines posted before the drop.
 */
#include "analytics/pipeline/DefaultAnalyticsService.h"

#include "analytics/pipeline/Repeat.h"
#include "engine/core/Json.h"

namespace brisklane {

ProcessAnalyticsEventsResponse GetResponseFromStatusCode(int statusCode) {
    // Only 200 counts as accepted. For example, 204 and 404 both give RejectedByServer, and 503
    // gives BackendUnavailable.
    if (statusCode == 0) return ProcessAnalyticsEventsResponse::RequestError;
    if (statusCode == 200) return ProcessAnalyticsEventsResponse::AcceptedByServer;
    if (statusCode >= 500 && statusCode <= 599) return ProcessAnalyticsEventsResponse::BackendUnavailable;
    return ProcessAnalyticsEventsResponse::RejectedByServer;
}

// Returns true if the chunk was dealt with, so that the caller can go on to the next one. The four
// listed 4xx codes set the chunk aside. Any other code, such as 0, 404 or 503, leaves it where it
// is and returns false.
bool HandleChunkResponse(IChunkConsumer& consumer, int statusCode) {
    constexpr int badRequest = 400, tooLarge = 413, unsupported = 415, unprocessable = 422;
    switch (statusCode) {
        case 200:
            consumer.ConsumeChunk();
            return true;
        case badRequest:
        case tooLarge:
        case unsupported:
        case unprocessable:
            consumer.PostponeChunk();
            return true;
        default:
            return false;
    }
}

DefaultAnalyticsService::DefaultAnalyticsService(std::shared_ptr<PersistentAnalyticsEventLog> eventLog,
                                                 std::shared_ptr<EventFields> fields, Log logger,
                                                 int autoFlushDelayInSeconds)
    : eventLog(std::move(eventLog)),
      fields(std::move(fields)),
      logger(std::move(logger)),
      autoFlushDelay(autoFlushDelayInSeconds) {}

void DefaultAnalyticsService::SetupBackend(std::shared_ptr<IBackend> newBackend, bool startAutoFlush,
                                           const std::vector<std::string>& eventsToTriggerFlush) {
    backend = std::move(newBackend);
    if (!eventsToTriggerFlush.empty())
        eventsThatTriggerFlush = {eventsToTriggerFlush.begin(), eventsToTriggerFlush.end()};
    // Capture weak references, because the log and the backend may outlive this object for a while.
    backend->OnSendEventsChunkToServerFinished.Add([weak = weak_from_this()](ProcessAnalyticsEventsResponse response) {
        if (const auto self = weak.lock()) self->lastFlushServerResponse = response;
    });
    backend->OnSendEventsChunkToServerStarted.Add([weak = weak_from_this()] {
        if (const auto self = weak.lock()) ++self->chunksStarted;
    });
    const auto recordFailure = [weak = weak_from_this()](const std::exception_ptr& error) {
        if (const auto self = weak.lock()) self->RecordFailure(error);
    };
    backend->OnFlushException.Add(recordFailure);
    eventLog->OnChunkStorageFailed.Add(recordFailure);
    eventLog->OnNewChunkCreated.Add([weak = weak_from_this()] {
        if (const auto self = weak.lock()) self->Flush();
    });
    // Set after the backend is stored, because Flush checks this flag on other threads before it
    // lets RunFlush use the backend.
    hasBackend = true;
    if (!startAutoFlush) return;
    Flush();
    // This captures a strong reference, unlike the handlers above, so the service stays alive as
    // long as the timer holds the function.
    RepeatEvery(
        autoFlushDelay, [self = shared_from_this()] { self->Flush(); }, stop.get_token());
}

void DefaultAnalyticsService::PostEvent(const AnalyticsEvent& event) {
    // Read before serializing, so that a drop in the meantime covers this event too. If the
    // counter is 2 here and DropEvents raises it to 3, Append finds 2 != 3 and discards the line.
    const int dropsBefore = drops;
    Line line{event.ToJsonString(*fields), eventsThatTriggerFlush.contains(event.EventName), dropsBefore};
    if (event.Traits & OnCallersThread) {
        Append(line);
        return;
    }
    {
        std::lock_guard guard(queueLock);
        if (stop.stop_requested()) return;
        queue.push_back(std::move(line));
        // A worker that is already appending will also take this line, because AppendQueued clears
        // isAppending under the same lock, and only if the queue is empty.
        if (std::exchange(isAppending, true)) return;
    }
    PostToWorker([self = shared_from_this()] { self->AppendQueued(); });
}

void DefaultAnalyticsService::Append(const Line& line) {
    {
        std::lock_guard guard(dropLock);
        if (line.drops != drops) return;
        eventLog->Append(line.json);
    }
    if (line.flushes) Flush();
}

void DefaultAnalyticsService::DropEvents() {
    if (flushing) flushing->Cancel();
    std::lock_guard guard(dropLock);
    ++drops;
    eventLog->Clear();
}

void DefaultAnalyticsService::AppendQueued() {
    for (;;) {
        Line line;
        {
            std::lock_guard guard(queueLock);
            isAppending = !queue.empty();
            if (!isAppending) return;
            line = std::move(queue.front());
            queue.pop_front();
        }
        try {
            // If an exception left the loop, isAppending would stay true and no later event would
            // start a worker. So a line that fails is logged and skipped.
            Append(line);
        } catch (...) {
            logger.Exception(std::current_exception());
        }
    }
}

void DefaultAnalyticsService::RecordFailure(const std::exception_ptr& error) {
    std::lock_guard guard(failureLock);
    lastFailure = Message(error);
}
std::string DefaultAnalyticsService::LastFailure() const {
    std::lock_guard guard(failureLock);
    return lastFailure;
}

Value::List DefaultAnalyticsService::PendingEvents() const {
    // The brackets turn the records into one JSON array, which needs them to be separated by
    // commas in the log.
    return *ParseJson("[" + eventLog->PendingRecords() + "]").As<Value::List>();
}

void DefaultAnalyticsService::Flush() {
    // The exchange has to be the last condition. If it came earlier, a call that fails a later
    // check would leave inFlush set, and no flush could start again.
    if (!hasBackend || stop.stop_requested() || !eventLog->HasData() || inFlush.exchange(true)) return;
    MainQueue::Post([self = shared_from_this()] { RunFlush(self); });
}

Task<> DefaultAnalyticsService::RunFlush(std::shared_ptr<DefaultAnalyticsService> self) {
    try {
        self->flushing.emplace(self->stop.get_token());
        AWAIT(self->backend->Flush(self->eventLog, self->flushing->Token()));
    } catch (const OperationCanceledException&) {
    } catch (...) {
        self->logger.Exception(std::current_exception());
    }
    // Reached after success, cancellation and errors alike, so that the next flush can start.
    self->inFlush = false;
}

}  // namespace brisklane
