#pragma once

#include "analytics/pipeline/IBackend.h"
#include "foundation/network/HttpRequester.h"

namespace brisklane {

// Sends chunks directly from the game, without the device's upload worker.
class HttpBackend : public IBackend {
public:
    struct Configuration {
        std::string BaseURL;  // without a slash at the end
        bool UseCompression = false;
        bool DebugEnabled = false;  // log every failure with the server's reply
    };
    struct HttpBackendException : Exception {
        using Exception::Exception;
    };

    HttpBackend(Configuration configuration, std::shared_ptr<IHttpRequester> requester, Log logger);

    // Stops at the first chunk that the collector doesn't accept, but may accept later. The next flush starts with this
    // chunk.
    Task<> Flush(std::shared_ptr<IChunkConsumer> consumer, std::stop_token stop) override;

private:
    // Posts a chunk. If the server reports an error of its own, tries once more at once. `PostDataWithRetry` and
    // `PostData` return the HTTP status, or 0 if there was no reply.
    Task<int> PostDataWithRetry(IChunkConsumer::Chunk chunk, std::stop_token stop);
    Task<int> PostData(IChunkConsumer::Chunk chunk, std::stop_token stop);
    void DebugLogResponse(ProcessAnalyticsEventsResponse response, std::size_t sent, std::size_t uncompressed,
                          const std::string& url, int status, const std::string& content) const;

    const Configuration configuration;
    const std::shared_ptr<IHttpRequester> requester;
    const Log logger;
};

}  // namespace brisklane
