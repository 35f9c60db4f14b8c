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
    // In bytes: far above any JSON answer, and above any file that a player would wait for.
    static constexpr std::int64_t longestAnswer = 16 << 20;
    static constexpr std::int64_t longestDownload = 256 << 20;

    std::string Method = "GET";
    std::string Uri;  // absolute; its path goes out as it stands
    HttpHeaders Headers = {};
    std::optional<std::string> Content = {};
    // Told how many bytes of the answer have come; read it from any thread.
    std::shared_ptr<std::atomic<std::int64_t>> Received = {};
    // A longer answer is broken off with a TransportException.
    std::int64_t Longest = longestAnswer;
    // Stands for the address in log lines and messages where that holds a secret.
    std::string ShownUri = {};

    // Replaces one of the same name, whatever its case.
    void SetHeader(std::string_view name, std::string value);
};

struct HttpResponse {
    int Status = 0;
    std::string ReasonPhrase;
    HttpHeaders Headers;
    std::string Content;

    bool IsSuccess() const { return Status >= 200 && Status <= 299; }
    // Of several the last; none when absent.
    const std::string* Header(std::string_view name) const;
};

enum class TransportStatus {
    NameResolutionFailure,
    ConnectFailure,
    ProxyNameResolutionFailure,
    Timeout,
    TrustFailure,  // a certificate that nobody vouches for, or one of another host
    ReceiveFailure,
    UnknownError,
};
std::string_view ToName(TransportStatus status);

// The server gave no whole answer.
class TransportException : public Exception {
public:
    TransportException(TransportStatus status, const std::string& message) : Exception(message), Status(status) {}
    const TransportStatus Status;
};

// Sends requests beside the frames. Any answer of the server is a success, whatever its status; it is complete when the
// task ends. There is no time limit: cancel, which breaks the exchange off. Proxies of the environment are ignored,
// certificates are always checked, and only GET and HEAD follow redirects. HostOverride.h tells where it finds whom.
class HttpClient {
public:
    virtual ~HttpClient() = default;
    // Fails with TransportException; with ArgumentException for an address or a header that can't be sent.
    virtual Task<HttpResponse> Send(HttpRequest request, std::stop_token stop = {});

    // Breaks off every exchange and lets go of those who wait for it. Part of clearing the world.
    static void Clear();
};

}  // namespace engine
