/*
 * Hands chunks to the upload worker behind AnalyticsBridge instead of sending them itself. The
 * constructor sets up the worker for a closed app, which gets the storage folder and the chunk
 * limit. Flush sets up the one for a running app, which pulls chunks through a Callback. The
 * Callback and Flush share a task source, so Flush ends when the consumer has no more data or when
 * a stop is requested.
 */
#include "analytics/pipeline/AndroidWorkerBackend.h"

#include <fmt/core.h>

namespace brisklane {
namespace {

class Callback : public AnalyticsBridge::FlushWhileRunningCallback {
public:
    Callback(std::shared_ptr<IBackend> backend, std::shared_ptr<IChunkConsumer> consumer, TaskSource<> flushed)
        : backend(std::move(backend)), consumer(std::move(consumer)), flushed(std::move(flushed)) {}

    bool HasData() override {
        if (consumer->HasData()) return true;
        // Completes the task that Flush awaits. This is how a flush ends if it isn't stopped.
        flushed.SetResult();
        return false;
    }
    std::string GetData() override {
        // If the consumer returns no chunk, the body and the checksum are empty. The checksum is
        // kept for GetDataMd5, which therefore belongs to the latest call of GetData.
        auto chunk = consumer->GetDecoratedChunkForSending().value_or(IChunkConsumer::Chunk());
        md5 = std::move(chunk.Md5);
        return std::move(chunk.Body);
    }
    std::string GetDataMd5() override { return md5; }
    void OnDataSendStarted() override { backend->OnSendEventsChunkToServerStarted(); }
    bool OnDataSendComplete(int statusCode, const std::string& message) override {
        const auto response = GetResponseFromStatusCode(statusCode);
        backend->OnSendEventsChunkToServerFinished(response);
        if (response != ProcessAnalyticsEventsResponse::AcceptedByServer)
            backend->OnFlushException(std::make_exception_ptr(AndroidWorkerBackend::AndroidWorkerBackendException(
                fmt::format("Send to server failed with statusCode {} and message {}", statusCode, message))));
        // HandleChunkResponse returns true if the chunk was consumed or postponed. So the result
        // here is false for 200 or 413, and true for 503, where the chunk stays in place.
        return !HandleChunkResponse(*consumer, statusCode);
    }

private:
    const std::shared_ptr<IBackend> backend;
    const std::shared_ptr<IChunkConsumer> consumer;
    const TaskSource<> flushed;
    std::string md5;
};

}  // namespace

AndroidWorkerBackend::AndroidWorkerBackend(Configuration given, Log logger)
    : configuration(std::move(given)), log(std::move(logger)) {
    const AnalyticsBridge::Job job = JobFor("analytics/blob");
    log.InfoFormat("Setting up app closed flusher, args: {} | {} | {} | {} | {}", job.Endpoint,
                   configuration.EventsStorageFolderPath, configuration.MaximumNumberOfChunks,
                   job.ConnectionTimeoutInSeconds, job.DebugEnabled);
    AnalyticsBridge::SetupWorkerForAppClosed(job, configuration.EventsStorageFolderPath,
                                             configuration.MaximumNumberOfChunks);
}

AnalyticsBridge::Job AndroidWorkerBackend::JobFor(const char* operation) const {
    return {Endpoint(configuration.BaseURL, operation), configuration.UserAgent,
            configuration.ConnectionTimeoutInSeconds, configuration.DebugEnabled};
}

Task<> AndroidWorkerBackend::Flush(std::shared_ptr<IChunkConsumer> consumer, std::stop_token stop) {
    const TaskSource<> flushed;
    const AnalyticsBridge::Job job = JobFor("analytics/send");
    log.InfoFormat("Setting up app closed running, args: {} | {} | {}", job.Endpoint, job.ConnectionTimeoutInSeconds,
                   job.DebugEnabled);
    // The callback shares ownership of this backend, so it can still raise the backend's events if
    // the other owners let go during an upload.
    AnalyticsBridge::SetupWorkerForAppRunning(
        job, std::make_shared<Callback>(shared_from_this(), std::move(consumer), flushed));
    // Registered after the worker is set up, because std::stop_callback runs its function
    // immediately if a stop was already requested. That way, the new worker is stopped too, and
    // the await below doesn't wait for it.
    const std::stop_callback onStop(std::move(stop), [this, flushed] {
        log.Info("Stopping app running flusher");
        AnalyticsBridge::StopWorkerForAppRunning();
        flushed.SetCancelled();
    });
    AWAIT(flushed.GetTask());
}

}  // namespace brisklane
