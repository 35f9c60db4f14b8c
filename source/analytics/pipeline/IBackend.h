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

// Where a backend gets the events from, chunk by chunk. Any thread.
class IChunkConsumer {
public:
    struct Chunk {
        std::string Body;  // of the request
        std::string Md5;   // of the body, in Base64
    };
    virtual ~IChunkConsumer() = default;
    virtual bool HasData() const = 0;
    // The oldest chunk, which stays here; none when there is nothing to send.
    virtual std::optional<Chunk> GetDecoratedChunkForSending() = 0;
    // Drops the chunk that was handed out last.
    virtual void ConsumeChunk() = 0;
    // Keeps that chunk, and doesn't hand it out again before the next start.
    virtual void SetChunkAside() = 0;
};

enum class ProcessAnalyticsEventsResponse {
    None,
    RequestError,        // no answer
    BackendUnavailable,  // the server's own fault
    AcceptedByServer,
    RejectedByServer,
};
BOOST_DESCRIBE_ENUM(ProcessAnalyticsEventsResponse, None, RequestError, BackendUnavailable, AcceptedByServer,
                    RejectedByServer)
// 0 stands for no answer; only 200 is success.
ProcessAnalyticsEventsResponse GetResponseFromStatusCode(int statusCode);
// Once the collector has answered for the chunk that was handed out last. Whether the next one may come now. One that
// it refuses for what is in it steps aside: the collector may be mistaken for a while.
bool SettleChunk(IChunkConsumer& consumer, int statusCode);

// Brings the events to the collector.
class IBackend {
public:
    virtual ~IBackend() = default;

    // Raised on any thread: subscribe before the first flush.
    Event<> OnSendEventsChunkToServerStarted;
    Event<ProcessAnalyticsEventsResponse> OnSendEventsChunkToServerFinished;
    Event<const std::exception_ptr&> OnFlushException;  // for every chunk that was not accepted

    // Main thread. Chunk after chunk, until there is none. Cancelling fails the task with TaskCanceledException.
    virtual Task<> Flush(std::shared_ptr<IChunkConsumer> consumer, std::stop_token stop) = 0;

protected:
    static std::string Endpoint(const std::string& baseURL, const char* operation) {
        return baseURL + "/v1.0/" + operation;
    }
};

}  // namespace brisklane
