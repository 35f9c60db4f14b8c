/*
 * Sends requests to the game's backend and reduces the outcome of each to a `Reply`.
 * SendForReply() sends the call through Dispatch(), renews the token and repeats the call once
 * after status 401, and hands the body of a success to the caller's `read`. Exceptions on the way,
 * including those from `read`, are logged and become Reply::None. RecordRefusal() remembers
 * between calls when something was first refused, so that callers can tell a lasting refusal from
 * a passing one.
 */
#include "backend/session/BackendCall.h"

#include <algorithm>
#include <map>

#include "backend/session/BackendRequester.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Log.h"
#include "engine/core/OneLine.h"
#include "foundation/network/NetworkException.h"

namespace brisklane {
namespace {

constexpr int unauthorized = 401;

// Rethrows the exception being handled to find its type, so call it only inside a catch block.
// With no current exception, `throw;` ends the process.
const char* KindOfFailure() {
    try {
        throw;
    } catch (const TimeoutException&) {
        return "TimeoutException";
    } catch (const OfflineException&) {
        return "OfflineException";
    } catch (const NetworkException&) {
        return "NetworkException";
    } catch (...) {
        return "Exception";
    }
}

Task<HttpResponse> Dispatch(const BackendCall& call) {
    const QuvoBackendService& backend = Session();
    if (!backend.httpRequester) throw MissingReference("The account service isn't initialised yet");
    HttpRequest request{.Method = call.Method, .Uri = backend.serverURL + call.Path, .Headers = call.Headers};
    if (!call.Id.empty()) request.SetHeader("quvo-message-id", call.Id);
    if (call.Body) SetJson(request, *call.Body);
    // The session's token is read anew for each attempt, so the repeated call in SendForReply()
    // carries the renewed one.
    Bearer(request, call.Token.empty() ? backend.authIdentityToken.Token : call.Token);
    // An id takes precedence over `Proof`: a success with "{}" in its body then needs no further
    // check.
    const std::string proof = call.Id.empty() ? call.Proof : "{}";
    if (proof.empty()) return backend.httpRequester->Request(std::move(request), call.Stop);
    HttpRequest withInvalidToken = request;
    Bearer(withInvalidToken, "nobody");  // some servers reply to a missing token with another status
    return RequestAndVerify(backend.httpRequester, std::move(request), {proof, std::move(withInvalidToken)}, call.Stop);
}

void ReportReply(const BackendCall& call, const HttpResponse& response) {
    if (call.OnReply)
        call.OnReply(response);
    else
        LogInfo("{} {}", call.Name, ToText(response.IsSuccess()));
}

// Renews the player's token, unless another call has already done so.
Task<> RenewToken(std::string refused, std::stop_token stop) {
    QuvoBackendService& backend = Session();
    // If two calls are refused with token A and the first has already brought token B, the second
    // finds B here and goes on to repeat its call.
    if (backend.Authenticated() && backend.authIdentityToken.Token != refused) co_return;
    AWAIT(backend.RefreshIdentityToken(std::move(stop)));
}

void RemoveLineBreaks(Value& value) {
    if (auto* text = value.As<std::string>()) *text = OnOneLine(std::move(*text));
    if (auto* list = value.As<Value::List>()) std::ranges::for_each(*list, RemoveLineBreaks);
    if (auto* map = value.As<Value::Map>())
        for (const ValueMap::Entry& entry : *map) RemoveLineBreaks(*map->Find(entry.key));
}

// The time of the first refusal, in `Clock::RealTime`.
std::map<std::string, double> refusals;
const OnProcessReset forget([] { refusals.clear(); });
constexpr double longestOutage = 300;  // in seconds

}  // namespace

// For example, 204 is accepted and 404 is refused, but 302, 401, 429 and 503 give None, because
// the call may still succeed later.
Reply ReplyOf(int status) {
    constexpr int requestTimeout = 408, tooEarly = 425, tooManyRequests = 429;
    if (status >= 200 && status <= 299) return Reply::Accepted;
    for (const int passing : {unauthorized, requestTimeout, tooEarly, tooManyRequests})
        if (status == passing) return Reply::None;
    return status >= 400 && status <= 499 ? Reply::Refused : Reply::None;
}

Task<Reply> SendForReply(BackendCall call, std::function<void(const std::string&)> read) {
    const QuvoBackendService& backend = Session();
    const std::stop_token wanted = backend.account.StopToken();
    const std::string token = backend.authIdentityToken.Token;
    try {
        HttpResponse response = AWAIT(Dispatch(call));
        const bool again = response.Status == unauthorized && call.RefreshesToken;
        if (!again || !call.ReportsLastReply) ReportReply(call, response);

        // `wanted` is checked again after the renewal, because the player may leave the account
        // during the wait. `StopRetry` only prevents the repetition, so the token is renewed even
        // then.
        if (again && !wanted.stop_requested()) AWAIT(RenewToken(token, call.Stop));
        if (again && !wanted.stop_requested() && !call.StopRetry.stop_requested()) {
            response = AWAIT(Dispatch(call));
            if (call.ReportsLastReply) ReportReply(call, response);
        }
        // Must stay before `read`, so that data of the account just left isn't passed on.
        if (wanted.stop_requested()) {
            LogInfo("Ignoring the reply to {}: the player has left the account", call.Name);
            co_return Reply::None;
        }
        if (!response.IsSuccess()) co_return ReplyOf(response.Status);
        if (read) read(response.Content);
        if (call.LogsBody && !again) LogInfo("{} {}", call.Name, response.Content);
        co_return Reply::Accepted;
    } catch (...) {
        LogWarning("{} {} {}", call.Name, KindOfFailure(), Describe(std::current_exception()));
    }
    co_return Reply::None;
}

bool RecordRefusal(const std::string& what, bool isRefused) {
    const double now = Clock::RealTime();
    // emplace() keeps an existing time, so the count runs from the first refusal. Refusals at 100,
    // 250 and 400 seconds give false, false and true, because 400 - 100 reaches 300. The entry is
    // then erased, and another refusal starts a new count.
    const bool hasLasted = isRefused && now - refusals.emplace(what, now).first->second >= longestOutage;
    if (hasLasted || !isRefused) refusals.erase(what);
    return hasLasted;
}

Value ParseReply(const std::string& body) {
    Value response = ParseJson(body);
    RemoveLineBreaks(response);
    return response;
}

Task<bool> Send(BackendCall call, std::function<void(const std::string&)> read) {
    co_return AWAIT(SendForReply(std::move(call), std::move(read))) == Reply::Accepted;
}

}  // namespace brisklane
