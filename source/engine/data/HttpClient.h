#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Exception.h"
#include "engine/core/Task.h"

namespace engine {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
    // In bytes. No JSON response comes close to the first limit, and no player would wait for a file as long as the
    // second.
    static constexpr std::int64_t maxResponseSize = 16 << 20;
    static constexpr std::int64_t maxDownloadSize = 256 << 20;

    std::string Method = "GET";
    std::string Uri;  // absolute; the path is sent unchanged
    HttpHeaders Headers = {};
    std::optional<std::string> Content = {};
    // The number of bytes received so far, after decompression. Safe on every thread.
    std::shared_ptr<std::atomic<std::int64_t>> Received = {};
    // Longer responses fail with a TransportException.
    std::int64_t MaxSize = maxResponseSize;
    // The request fails with a TransportException after this many seconds without any data.
    long MaxSilence = 30;
    // Shown in logs and messages instead of the address, if the address contains a secret.
    std::string ShownUri = {};

    // Replaces headers with the same name, ignoring case.
    void SetHeader(std::string_view name, std::string value);
};

struct HttpResponse {
    int Status = 0;
    std::string ReasonPhrase;
    HttpHeaders Headers;
    std::string Content;  // decompressed, so a header `Content-Length` may differ

    bool IsSuccess() const { return Status >= 200 && Status <= 299; }
    // The value of the last header with this name, or `nullptr`
    const std::string* Header(std::string_view name) const;
};

enum class TransportStatus {
    NameResolutionFailure,
    ConnectFailure,
    ProxyNameResolutionFailure,
    Timeout,
    TrustFailure,  // the certificate is not trusted, or belongs to another host
    ReceiveFailure,
    UnknownError,
};
std::string_view ToName(TransportStatus status);

// Thrown if the server sends no complete response.
class TransportException : public Exception {
public:
    TransportException(TransportStatus status, const std::string& message) : Exception(message), Status(status) {}
    const TransportStatus Status;
};

// Sends HTTP requests in the background. If the server responds, the task succeeds, whatever the status. A request may
// take any time while data arrives: use `stop` to abort it. Proxies from the environment are ignored. Certificates are
// always checked. Only GET and HEAD follow redirects. Use HostOverride to redirect host names.
class HttpClient {
public:
    virtual ~HttpClient() = default;
    // Fails with a TransportException, with an ArgumentException if the address or a header is invalid, or with a
    // TaskCanceledException if `stop` is requested.
    virtual Task<HttpResponse> Send(HttpRequest request, std::stop_token stop = {});

    // Aborts all requests, and destroys the coroutines that wait for them. Called when the World is cleared.
    static void Clear();
};

}  // namespace engine
