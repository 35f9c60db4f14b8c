/*
 * Wraps another requester and tells the registered callbacks how each request ended and how long
 * it took. One time limit covers both the simulated delay and the inner request.
 */
#include "foundation/network/RequestMonitorHttpRequester.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Singleton.h"
#include "foundation/network/StopAfter.h"

namespace brisklane {

static const OnProcessReset forget([] {
    RequestMonitorHttpRequester::RequestSucceeded.clear();
    RequestMonitorHttpRequester::RequestFailed.clear();
    RequestMonitorHttpRequester::DelayDuration = 0;
});

Task<HttpResponse> RequestMonitorHttpRequester::Request(HttpRequest request, std::stop_token stop) {
    const auto alive = weak_from_this().lock();  // the owner may drop it during the request
    const double start = Clock::RealTime();
    const auto elapsed = [start] {
        // Worked out at each call, so a later callback's duration includes the time spent in
        // earlier ones.
        return RequestElapsed{std::llround((Clock::RealTime() - start) * 1000), DelayDuration};
    };
    const LinkedStopSource limit = StopAfter(timeout, std::move(stop));
    std::exception_ptr failure;
    try {
        if (DelayDuration != 0) AWAIT(Delay(DelayDuration / 1000.0, limit.Token()));
        // The request is copied, not moved, because the callbacks still need it.
        const HttpResponse response = AWAIT(requester->Request(request, limit.Token()));
        for (const RequestedDelegate& callback : RequestSucceeded) callback(*this, request, response, elapsed());
        co_return response;
    } catch (...) {
        failure = std::current_exception();
    }
    // If one of these callbacks throws, its exception replaces the original failure.
    for (const RequestFailedDelegate& callback : RequestFailed) callback(*this, request, elapsed(), failure);
    std::rethrow_exception(failure);
}

}  // namespace brisklane
