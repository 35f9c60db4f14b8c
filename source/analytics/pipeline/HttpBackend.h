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

    // Ends at the first chunk that the collector may take another time; the next flush begins with it.
    Task<> Flush(std::shared_ptr<IChunkConsumer> consumer, std::stop_token stop) override;

private:
    // Posts a chunk, at once a second time when the server is at fault. These answer the status, 0 for no answer.
    Task<int> PostDataWithRetry(IChunkConsumer::Chunk chunk, std::stop_token stop);
    Task<int> PostData(IChunkConsumer::Chunk chunk, std::stop_token stop);
    void DebugLogResponse(ProcessAnalyticsEventsResponse response, std::size_t sent, std::size_t uncompressed,
                          const std::string& url, int status, const std::string& content) const;

    const Configuration configuration;
    const std::shared_ptr<IHttpRequester> requester;
    const Log logger;
};

}  // namespace brisklane
