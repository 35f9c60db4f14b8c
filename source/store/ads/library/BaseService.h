/*
 * Queues requests and works through them in one coroutine, so that a derived class handles a
 * single request at a time. `EnqueueRequest` starts `ProcessQueue` if it isn't running. For each
 * attempt the loop awaits `RunRequest`, builds a response and hands both to `Complete`, which
 * calls back, drops the request or queues it again.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <functional>
#include <stop_token>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

enum class ResponseStatus { Timeout, Success, Cancel };

struct BaseServiceResponse {
    std::int64_t ElapsedTimeMS = 0;
    int Id = 0;
    ResponseStatus Status = ResponseStatus::Timeout;
};

template <class Response>
struct BaseServiceRequest {
    std::function<void(const Response&)> ResponseCallback;
    std::stop_token Cancellation;
    int Retries = 0;     // more attempts after a timeout; other requests go first
    double Timeout = 0;  // seconds per attempt, at least 0.5
    int Id = 0;          // set by the service
};

// Processes requests one after the other. Starts the work for a request, then checks every half second whether it is
// finished. Doesn't call back if the request is cancelled or throws an exception. Main thread; lives as long as the
// process.
template <class Request, class Response>
class BaseService {
public:
    virtual ~BaseService() = default;

    void EnqueueRequest(Request request) {
        request.Id = ++lastId;
        waiting.push_back(std::move(request));
        // A request added while the loop runs, for instance from a callback, is picked up by that
        // loop.
        if (!isProcessing) ProcessQueue();
    }

protected:
    virtual void OnStartRequest(const Request& request) = 0;
    virtual bool IsRequestCompleted(const Request& request) = 0;
    // Called once after each attempt, even a failed one. An override may return another status
    // than the one given, and `Complete` goes by the returned one. `Id` and `ElapsedTimeMS` are
    // overwritten afterwards.
    virtual Response GenerateNewResponse(ResponseStatus status) {
        Response response;
        response.Status = status;
        return response;
    }

private:
    static constexpr double pollInterval = 0.5;

    Task<> ProcessQueue() {
        isProcessing = true;
        while (!waiting.empty()) {
            Request request = std::move(waiting.front());
            waiting.pop_front();
            const double start = Clock::RealTime();
            // Stays in place if `RunRequest` throws, so that `Complete` drops the request.
            ResponseStatus status = ResponseStatus::Cancel;
            try {
                status = AWAIT(RunRequest(request));
            } catch (...) {
                LogCurrentException("service request");
            }
            Response response = GenerateNewResponse(status);
            response.Id = request.Id;
            response.ElapsedTimeMS = static_cast<std::int64_t>((Clock::RealTime() - start) * 1000);
            Complete(std::move(request), response);
        }
        isProcessing = false;
    }

    Task<ResponseStatus> RunRequest(const Request& request) {
        AWAIT(Yield());
        OnStartRequest(request);
        // Work that is finished at once succeeds without a delay. With a timeout of 1.2 seconds,
        // unfinished work is given up at the third check, after about 1.5 seconds.
        for (const double start = Clock::RealTime(); !IsRequestCompleted(request);) {
            AWAIT(Delay(pollInterval));
            if (request.Cancellation.stop_requested()) co_return ResponseStatus::Cancel;
            if (Clock::RealTime() - start > std::max(request.Timeout, pollInterval)) co_return ResponseStatus::Timeout;
        }
        co_return ResponseStatus::Success;
    }

    void Complete(Request request, const Response& response) {
        // Cancellation is tested again because the work may have finished before `RunRequest`
        // looked at the token.
        if (response.Status == ResponseStatus::Cancel || request.Cancellation.stop_requested()) return;
        if (response.Status == ResponseStatus::Timeout && request.Retries > 0) {
            // With `Retries` at 2 there are up to three attempts. The request keeps its id, but
            // the elapsed time starts anew.
            --request.Retries;
            return waiting.push_back(std::move(request));
        }
        // An exception that escaped would end `ProcessQueue` with `isProcessing` still true, and
        // no later request would run.
        if (request.ResponseCallback) CatchAndLog("service callback", [&] { request.ResponseCallback(response); });
    }

    std::deque<Request> waiting;
    int lastId = 0;
    bool isProcessing = false;
};

}  // namespace brisklane
