/*
 * Limits how many requests run at once and turns failures into the exceptions that callers expect.
 * Request hands over to Exchange, which waits for a permit, races the reply against a timer, gives
 * the permit back and sends any error through Translate. Permits, queue and timeout live in a
 * State that the requester shares with its running exchanges.
 */
#include "foundation/network/HttpRequester.h"

#include <deque>
#include <fmt/core.h>

namespace brisklane {

// Each exchange holds its own reference, so one that outlives the requester can still log and
// return its permit.
struct HttpRequester::State {
    Log log;
    std::shared_ptr<HttpClient> client;
    double timeout = 0;
    int permits = 0;
    std::deque<TaskSource<>> waiting;

    // The result is done when the caller may send its request.
    TaskSource<> AcquirePermit() {
        TaskSource<> turn;
        if (permits > 0) {
            --permits;
            turn.SetResult();
        } else {
            // The queue and the caller share the same turn, so completing the queued copy wakes
            // the caller.
            waiting.push_back(turn);
        }
        return turn;
    }
    // Hands the permit straight to the oldest request that's still waiting. The count only grows
    // if nobody takes it. With 4 permits in use and a fifth request waiting, the first one to
    // finish starts the fifth, and `permits` stays 0.
    void ReleasePermit() {
        while (!waiting.empty()) {
            const TaskSource<> next = std::move(waiting.front());
            waiting.pop_front();
            if (next.SetResult()) return;  // false if it was cancelled
        }
        ++permits;
    }
};

namespace {

void CheckTimeout(double seconds) {
    // Negated so that NaN is refused too.
    if (!(seconds > 0)) throw ArgumentException("Timeout must be a positive value (value)");
}

// Logs why a request failed, and returns the exception for the caller.
std::exception_ptr Translate(const Log& log, const std::string& method, const std::string& uri,
                             const std::exception_ptr& error) {
    const auto warn = [&] { log.WarningFormat("Failed: {} {}, error: {}", method, uri, Message(error)); };
    const std::string failed = fmt::format("Failed: {} {}", method, uri);
    try {
        // Rethrowing is how the type of a stored exception is found out.
        std::rethrow_exception(error);
    } catch (const OperationCanceledException&) {
        warn();
        return std::make_exception_ptr(TimeoutException(failed, error));
    } catch (const TransportException& transport) {
        warn();
        switch (transport.Status) {
            // In these cases no connection was made, so the caller can tell being offline from
            // other network errors.
            case TransportStatus::NameResolutionFailure:
            case TransportStatus::ConnectFailure:
            case TransportStatus::ProxyNameResolutionFailure:
                return std::make_exception_ptr(OfflineException(
                    fmt::format("{}, status: {}, message: {}", failed, ToName(transport.Status), transport.what()),
                    error));
            case TransportStatus::Timeout:
                return std::make_exception_ptr(TimeoutException(failed, error));
            default:
                return std::make_exception_ptr(NetworkException(failed, error));
        }
    } catch (...) {
        // Anything unexpected is logged as an error with its type, and reaches the caller
        // unchanged instead of as a NetworkException.
        log.ErrorFormat("Failed: {} {}, type: {}, message: {}", method, uri, TypeName(error), Message(error));
        return error;
    }
}

}  // namespace

HttpRequester::HttpRequester(Log log, std::shared_ptr<HttpClient> client, Configuration configuration) {
    // Without a permit, every request would wait in the queue forever.
    if (configuration.Concurrency <= 0) throw ArgumentException("Concurrency must be positive value (Concurrency)");
    CheckTimeout(configuration.Timeout);
    if (!client) client = std::make_shared<HttpClient>();
    state = std::make_shared<State>(
        State{std::move(log), std::move(client), configuration.Timeout, configuration.Concurrency, {}});
}

HttpRequester::~HttpRequester() {
    // The queue is emptied before the loop, so code that resumes during it can't change the list
    // being walked.
    for (const TaskSource<>& turn : std::exchange(state->waiting, {})) turn.SetCancelled();
}

double HttpRequester::Timeout() const { return state->timeout; }
void HttpRequester::SetTimeout(double seconds) {
    CheckTimeout(seconds);
    state->timeout = seconds;
}

Task<HttpResponse> HttpRequester::Request(HttpRequest request, std::stop_token stop) {
    // Exchange is static and gets its own reference to the state, because the requester may be
    // destroyed while the coroutine is suspended.
    return Exchange(state, std::move(request), std::move(stop));
}

Task<HttpResponse> HttpRequester::Exchange(std::shared_ptr<State> state, HttpRequest request, std::stop_token stop) {
    // Read before waiting, so a later SetTimeout doesn't affect requests that are already queued.
    const double timeout = state->timeout;
    // Copied now, because `request` is moved into the client before a failure is described.
    const std::string method = request.Method;
    const std::string uri = request.ShownUri.empty() ? request.Uri : request.ShownUri;

    std::exception_ptr failure;
    try {
        if (stop.stop_requested()) throw TaskCanceledException();
        const TaskSource<> turn = state->AcquirePermit();
        // Stopping a queued request cancels its turn. ReleasePermit then skips it, so no permit is
        // lost.
        const std::stop_callback onStop(stop, [turn] { turn.SetCancelled(); });
        AWAIT(turn.GetTask());
    } catch (...) {
        failure = std::current_exception();
    }
    // A request that fails up to here holds no permit, so there's none to return.
    if (failure) std::rethrow_exception(Translate(state->log, method, uri, failure));

    LinkedStopSource sending(stop);
    const Task<HttpResponse> response = state->client->Send(std::move(request), sending.Token());
    const Task<> timer = Delay(timeout, stop);
    const std::vector<TaskBase> both{response, timer};
    // Index 1 is the timer, which also ends early when the caller stops. The second test covers a
    // stop that's noticed only after the response has finished first.
    const bool timedOut = AWAIT(WhenAny(both)) == 1 || stop.stop_requested();
    if (timedOut) {
        sending.Cancel();
        failure = std::make_exception_ptr(OperationCanceledException("Request timed out"));
    } else {
        failure = response.Error();
    }
    // Return the permit first, because the caller may send the next request immediately.
    state->ReleasePermit();
    if (failure) std::rethrow_exception(Translate(state->log, method, uri, failure));
    co_return response.Result();
}

void Bearer(HttpRequest& request, const std::string& token) { request.SetHeader("Authorization", "Bearer " + token); }

void SetJson(HttpRequest& request, std::string json) {
    // Set the method before the body, since it's checked here. The comparison is case-sensitive.
    for (const char* method : {"GET", "HEAD", "OPTIONS", "TRACE"})
        if (request.Method == method)
            throw InvalidOperationException(fmt::format("Method {} does not allow content body", request.Method));
    request.SetHeader("Content-Type", "application/json; charset=utf-8");
    request.Content = std::move(json);
}

}  // namespace brisklane
