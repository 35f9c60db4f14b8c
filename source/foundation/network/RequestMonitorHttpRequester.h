#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "foundation/network/HttpRequester.h"

namespace brisklane {

// The time since the request was made, and how much of it was an intentional delay. In milliseconds.
struct RequestElapsed {
    std::int64_t Duration;
    std::int32_t Delay;
};

// Lets other code monitor all requests. Can delay requests to simulate a bad connection.
class RequestMonitorHttpRequester : public IHttpRequester,
                                    public std::enable_shared_from_this<RequestMonitorHttpRequester> {
public:
    using RequestedDelegate =
        std::function<void(IHttpRequester&, const HttpRequest&, const HttpResponse&, RequestElapsed)>;
    using RequestFailedDelegate =
        std::function<void(IHttpRequester&, const HttpRequest&, RequestElapsed, const std::exception_ptr&)>;

    // Shared by all instances. Set them before the first request. If one of these functions throws, the request fails.
    static inline std::vector<RequestedDelegate> RequestSucceeded;
    static inline std::vector<RequestFailedDelegate> RequestFailed;
    static inline std::int32_t DelayDuration = 0;  // milliseconds before each request

    // `timeout` is in seconds and includes the delay.
    RequestMonitorHttpRequester(std::shared_ptr<IHttpRequester> requester, double timeout)
        : requester(std::move(requester)), timeout(timeout) {}

    Task<HttpResponse> Request(HttpRequest request, std::stop_token stop = {}) override;

private:
    std::shared_ptr<IHttpRequester> requester;
    double timeout;
};

}  // namespace brisklane
