#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "foundation/network/HttpRequester.h"

namespace brisklane {

// From the call until now, and how much of it was the delay put on purpose; in milliseconds.
struct RequestElapsed {
    std::int64_t Duration;
    std::int32_t Delay;
};

// Lets others watch all requests, and slows them down for trying out a bad line.
class RequestMonitorHttpRequester : public IHttpRequester,
                                    public std::enable_shared_from_this<RequestMonitorHttpRequester> {
public:
    using RequestedDelegate =
        std::function<void(IHttpRequester&, const HttpRequest&, const HttpResponse&, RequestElapsed)>;
    using RequestFailedDelegate =
        std::function<void(IHttpRequester&, const HttpRequest&, RequestElapsed, const std::exception_ptr&)>;

    // For all instances; set them before the first request. One of these that throws makes the request fail.
    static inline std::vector<RequestedDelegate> RequestSucceeded;
    static inline std::vector<RequestFailedDelegate> RequestFailed;
    static inline std::int32_t DelayDuration = 0;  // milliseconds before each request

    // The timeout, in seconds, includes the delay.
    RequestMonitorHttpRequester(std::shared_ptr<IHttpRequester> requester, double timeout)
        : requester(std::move(requester)), timeout(timeout) {}

    Task<HttpResponse> Request(HttpRequest request, std::stop_token stop = {}) override;

private:
    std::shared_ptr<IHttpRequester> requester;
    double timeout;
};

}  // namespace brisklane
