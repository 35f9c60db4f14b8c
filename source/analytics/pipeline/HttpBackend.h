#pragma once

#include "analytics/pipeline/IBackend.h"
#include "foundation/network/HttpRequester.h"

namespace brisklane {

// Sends the chunks from inside the game: for devices without an upload worker.
class HttpBackend : public IBackend {
public:
    struct Configuration {
        std::string BaseURL;  // without a slash at the end
        bool UseCompression = false;
        bool DebugEnabled = false;  // logs every failure with the server's answer
    };
    struct HttpBackendException : Exception {
        using Exception::Exception;
    };

    HttpBackend(Configuration configuration, std::shared_ptr<IHttpRequester> requester, Log logger);

    // Ends at the first chunk that is not accepted; the next flush begins with it.
    Task<> Flush(std::shared_ptr<IChunkConsumer> consumer, std::stop_token stop) override;

private:
    // A second time at once when the server is at fault.
    Task<ProcessAnalyticsEventsResponse> PostDataWithRetry(IChunkConsumer::Chunk chunk, std::stop_token stop);
    Task<ProcessAnalyticsEventsResponse> PostData(IChunkConsumer::Chunk chunk, std::stop_token stop);
    void DebugLogResponse(ProcessAnalyticsEventsResponse response, std::size_t sent, std::size_t uncompressed,
                          const std::string& url, int status, const std::string& content) const;

    const Configuration configuration;
    const std::shared_ptr<IHttpRequester> requester;
    const Log logger;
};

}  // namespace brisklane
