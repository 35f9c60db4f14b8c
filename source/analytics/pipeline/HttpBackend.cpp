/*
 * Uploads chunks over HTTP until the consumer is empty, a stop is requested or a chunk has to stay
 * in place. Flush fetches a chunk, PostDataWithRetry sends it through PostData, and
 * HandleChunkResponse uses the resulting status to decide what happens to the chunk. Access to
 * chunks and compression run on a worker. If a request fails while it is awaited, PostData returns
 * status 0 instead of throwing.
 */
#include "analytics/pipeline/HttpBackend.h"

#include <fmt/core.h>

#include "engine/data/GZip.h"
#include "engine/data/HttpResponseCheck.h"

namespace brisklane {

using Response = ProcessAnalyticsEventsResponse;

HttpBackend::HttpBackend(Configuration configuration, std::shared_ptr<IHttpRequester> requester, Log logger)
    : configuration(std::move(configuration)), requester(std::move(requester)), logger(std::move(logger)) {}

Task<> HttpBackend::Flush(std::shared_ptr<IChunkConsumer> consumer, std::stop_token stop) {
    try {
        while (!stop.stop_requested() && consumer->HasData()) {
            const std::optional<IChunkConsumer::Chunk> chunk =
                AWAIT(RunOnWorker([consumer] { return consumer->GetDecoratedChunkForSending(); }));
            if (!chunk) co_return;
            const int status = AWAIT(PostDataWithRetry(*chunk, stop));
            // After a 413, the chunk is postponed and the loop goes on. After a 503, it stays in
            // place, so the flush ends here instead of sending the same chunk over and over.
            if (!AWAIT(RunOnWorker([consumer, status] { return HandleChunkResponse(*consumer, status); }))) co_return;
        }
    } catch (const std::exception& error) {
        logger.ErrorFormat("FlushInternal threw exception: {}", error.what());
    }
}

Task<int> HttpBackend::PostDataWithRetry(IChunkConsumer::Chunk chunk, std::stop_token stop) {
    for (bool isRetry = false;; isRetry = true) {
        OnSendEventsChunkToServerStarted();
        // PostData gets its own copy of the chunk, because it compresses and moves the body, and a
        // second attempt needs the original.
        const int status = AWAIT(PostData(chunk, stop));
        const Response response = GetResponseFromStatusCode(status);
        OnSendEventsChunkToServerFinished(response);
        // Only a 5xx status is retried, and only once: 503 followed by 200 returns 200, and 503
        // twice returns 503. Both events are raised for each attempt, so a retried chunk adds 2 to
        // the service's ChunksStarted.
        if (response != Response::BackendUnavailable || isRetry) co_return status;
    }
}

Task<int> HttpBackend::PostData(IChunkConsumer::Chunk chunk, std::stop_token stop) {
    const std::size_t uncompressed = chunk.Body.size();
    HttpRequest request{.Method = "POST", .Uri = Endpoint(configuration.BaseURL, "analytics/send")};
    request.Headers = {{"Content-Type", "application/json"}};
    if (configuration.UseCompression) {
        chunk.Body = AWAIT(RunOnWorker([body = std::move(chunk.Body)] { return GZip::CompressBytes(body); }));
        request.SetHeader("Content-Encoding", "gzip");
        request.SetHeader("Content-Md5", chunk.Md5);
    }
    const std::size_t sent = chunk.Body.size();
    // Kept for the debug log, because the request is moved away before the reply arrives.
    const std::string url = request.Uri;
    request.Content = std::move(chunk.Body);

    int status = 0;
    std::string content;
    const auto sending = requester->Request(std::move(request), stop);
    try {
        const HttpResponse reply = co_await sending;
        // Throws before the status is set, so an unusable reply ends with status 0 and counts as a
        // RequestError, even if the server sent 200.
        if (const char* why = WhyUnusable(reply)) throw NetworkException(why);
        status = reply.Status;
        if (configuration.DebugEnabled) content = reply.Content;
    } catch (...) {
        const auto error = std::current_exception();
        content = fmt::format("Analytics: Flush - Exception {} message: {}", TypeName(error), Message(error));
    }

    const Response response = GetResponseFromStatusCode(status);
    if (configuration.DebugEnabled) DebugLogResponse(response, sent, uncompressed, url, status, content);
    // Raised for each failed attempt, even if a retry then succeeds. Without DebugEnabled, the
    // content is empty if the server replied, and only an exception fills it.
    if (response != Response::AcceptedByServer)
        OnFlushException(std::make_exception_ptr(HttpBackendException(
            fmt::format("Failed to send to server with response code: {} and content: {}", status, content))));
    co_return status;
}

// Writes nothing for an accepted chunk. A request error gets its own text without a status,
// because the content then describes the exception instead of a response.
void HttpBackend::DebugLogResponse(Response response, std::size_t sent, std::size_t uncompressed,
                                   const std::string& url, int status, const std::string& content) const {
    const std::string reply = fmt::format("(HTTP {2}) {0} bytes ({1} bytes uncompressed) to\n{3}\nResponse:\n{4}", sent,
                                          uncompressed, status, url, content);
    if (response == Response::RejectedByServer) logger.Error("Analytics: Rejected " + reply);
    if (response == Response::BackendUnavailable) logger.Warning("Analytics: Backend Unavailable " + reply);
    if (response == Response::RequestError)
        logger.ErrorFormat("Analytics: Request error uploading {} bytes ({} bytes uncompressed) to\n{}\nError: {}",
                           sent, uncompressed, url, content);
}

}  // namespace brisklane
