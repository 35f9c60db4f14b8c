#pragma once

#include <boost/describe/enum.hpp>
#include <memory>
#include <optional>
#include <stop_token>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// Provides events to a backend, one chunk at a time. Can be used from any thread.
class IChunkConsumer {
public:
    struct Chunk {
        std::string Body;
        std::string Md5;  // of the body, in Base64
    };
    virtual ~IChunkConsumer() = default;
    virtual bool HasData() const = 0;
    // Returns the oldest chunk, but doesn't remove it. Returns no value if there is nothing to send.
    virtual std::optional<Chunk> GetDecoratedChunkForSending() = 0;
    // Removes the chunk that was returned last.
    virtual void ConsumeChunk() = 0;
    // Keeps the chunk that was returned last, but doesn't return it again until the next start.
    virtual void PostponeChunk() = 0;
};

enum class ProcessAnalyticsEventsResponse {
    None,
    RequestError,        // no reply
    BackendUnavailable,  // an error of the server
    AcceptedByServer,
    RejectedByServer,
};
BOOST_DESCRIBE_ENUM(ProcessAnalyticsEventsResponse, None, RequestError, BackendUnavailable, AcceptedByServer,
                    RejectedByServer)
// `statusCode` is 0 if there was no reply. Only 200 counts as success.
ProcessAnalyticsEventsResponse GetResponseFromStatusCode(int statusCode);
// Handles the collector's reply to the last chunk. Returns true if the next chunk can be sent now. If the collector
// rejects a chunk because of its contents, the chunk is set aside, but not deleted, because that may be a temporary
// problem of the collector.
bool HandleChunkResponse(IChunkConsumer& consumer, int statusCode);

class IBackend {
public:
    virtual ~IBackend() = default;

    // Raised on any thread: subscribe before the first flush.
    Event<> OnSendEventsChunkToServerStarted;
    Event<ProcessAnalyticsEventsResponse> OnSendEventsChunkToServerFinished;
    Event<const std::exception_ptr&> OnFlushException;  // raised for each chunk that wasn't accepted

    // Sends one chunk after the other. May end before all of them are accepted. If it's cancelled, it may throw
    // TaskCanceledException. Main thread only.
    virtual Task<> Flush(std::shared_ptr<IChunkConsumer> consumer, std::stop_token stop) = 0;

protected:
    static std::string Endpoint(const std::string& baseURL, const char* operation) {
        return baseURL + "/v1.0/" + operation;
    }
};

}  // namespace brisklane
