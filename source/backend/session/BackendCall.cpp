#include "backend/session/BackendCall.h"

#include <map>

#include "backend/session/QuvoBackendService.h"
#include "engine/core/Log.h"
#include "foundation/network/NetworkException.h"

namespace brisklane {
namespace {

constexpr int unauthorized = 401;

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

// Sends the call, by default with the token that the player holds at this moment.
Task<HttpResponse> Dispatch(const BackendCall& call) {
    const QuvoBackendService& backend = QuvoBackendService::Instance();
    if (!backend.httpRequester) throw MissingReference("The account's service is not there yet");
    HttpRequest request{.Method = call.Method, .Uri = backend.serverURL + call.Path, .Headers = call.Headers};
    Bearer(request, call.Token.empty() ? backend.authIdentityToken.Token : call.Token);
    if (!call.Id.empty()) request.SetHeader("quvo-message-id", call.Id);
    if (call.Body) SetJson(request, *call.Body);
    return backend.httpRequester->Request(std::move(request), call.Stop);
}

void Hear(const BackendCall& call, const HttpResponse& answer) {
    if (call.Answered)
        call.Answered(answer);
    else
        LogInfo("{} {}", call.Name, ToText(answer.IsSuccess()));
}

// Somebody else may have renewed it while this call was on its way.
Task<> RenewToken(std::string refused, std::stop_token stop) {
    QuvoBackendService& backend = QuvoBackendService::Instance();
    if (backend.Authenticated() && backend.authIdentityToken.Token != refused) co_return;
    const Task<AuthIdentityToken> renewed = backend.RefreshIdentityToken(std::move(stop));
    co_await renewed;
}

// Asks once more for a change that was answered without a word: first for a stranger, whom only the backend refuses.
Task<HttpResponse> AskAsStrangerFirst(BackendCall call) {
    if (call.Token.empty()) call.Token = QuvoBackendService::Instance().authIdentityToken.Token;
    const std::string own = std::exchange(call.Token, "nobody");
    const Task<HttpResponse> asStranger = Dispatch(call);
    const HttpResponse refusal = co_await asStranger;
    if (refusal.Status != unauthorized) throw NetworkException("Somebody else answers: strangers are heard, too");
    call.Token = own;
    const Task<HttpResponse> again = Dispatch(call);
    co_return co_await again;
}

// Nobody else knows the player.
Task<bool> IsBackendThere() {
    return Send({.Name = "IsBackendThere", .Method = "GET", .Path = "/v1.0/teams/user"}, ExpectObject);
}

// When each change was refused for the first time, by the real time.
std::map<std::string, double> refusals;
const AtForgetting forget([] { refusals.clear(); });
constexpr double longestOutage = 300;  // in seconds, of one address among those that answer

}  // namespace

Reply ReplyOf(int status) {
    constexpr int requestTimeout = 408, tooEarly = 425, tooManyRequests = 429;
    if (status >= 200 && status <= 299) return Reply::Taken;
    for (const int passing : {unauthorized, requestTimeout, tooEarly, tooManyRequests})
        if (status == passing) return Reply::None;
    return status >= 400 && status <= 499 ? Reply::Refused : Reply::None;
}

Task<Reply> Converse(BackendCall call, std::function<void(const std::string&)> read) {
    const QuvoBackendService& backend = QuvoBackendService::Instance();
    const std::stop_token wanted = backend.account.Wanted();
    const std::string token = backend.authIdentityToken.Token;
    try {
        const Task<HttpResponse> sent = Dispatch(call);
        HttpResponse answer = co_await sent;
        bool succeeded = call.OnlyOK ? answer.Status == 200 : answer.IsSuccess();
        const bool again = answer.Status == unauthorized && call.RefreshesToken;
        if (!again || !call.HearsLast) Hear(call, answer);

        if (again && !wanted.stop_requested()) {
            const Task<> renewed = RenewToken(token, call.Stop);
            co_await renewed;
        }
        if (again && !wanted.stop_requested()) {
            const Task<HttpResponse> resent = Dispatch(call);
            answer = co_await resent;
            succeeded = answer.IsSuccess();
            if (call.HearsLast) Hear(call, answer);
        }
        const bool isSilent = answer.Content.find_first_of("{[") == std::string::npos;
        if (succeeded && isSilent && !call.Id.empty() && !wanted.stop_requested()) {
            const Task<HttpResponse> proven = AskAsStrangerFirst(call);
            answer = co_await proven;
            succeeded = answer.IsSuccess();
        }
        if (wanted.stop_requested()) {
            LogInfo("{} was asked for an account that has been left", call.Name);
            co_return Reply::None;
        }
        if (!succeeded) co_return ReplyOf(answer.Status) == Reply::None ? Reply::None : Reply::Refused;
        if (read) read(answer.Content);
        if (call.LogsRecord && !again) LogInfo("{} {}", call.Name, answer.Content);
        co_return Reply::Taken;
    } catch (...) {
        LogWarning("{} {} {}", call.Name, KindOfFailure(), Describe(std::current_exception()));
    }
    co_return Reply::None;
}

Task<Reply> ConverseForSure(BackendCall call, std::string what, std::function<void(const std::string&)> read) {
    const Task<Reply> asked = Converse(std::move(call), std::move(read));
    const Reply reply = co_await asked;
    if (reply == Reply::Taken) ForgetRefusal(what);
    if (reply != Reply::Refused) co_return reply;
    const Task<Reply> judging = JudgeRefusal(std::move(what));
    co_return co_await judging;
}

Task<Reply> JudgeRefusal(std::string what) {
    const Task<bool> looking = IsBackendThere();
    if (!co_await looking) co_return Reply::None;
    const double now = Clock::RealTime();
    const double first = refusals.emplace(what, now).first->second;
    if (now - first < longestOutage) co_return Reply::Doubtful;
    ForgetRefusal(what);
    co_return Reply::Refused;
}

void ForgetRefusal(const std::string& what) { refusals.erase(what); }

void ExpectObject(const std::string& body) { ParseObject(body); }

Task<bool> Send(BackendCall call, std::function<void(const std::string&)> read) {
    const Task<Reply> asked = Converse(std::move(call), std::move(read));
    co_return co_await asked == Reply::Taken;
}

Task<> Tell(BackendCall call, std::function<void(bool)> callback, std::function<void(const std::string&)> read) {
    const Task<bool> sent = Send(std::move(call), std::move(read));
    const bool succeeded = co_await sent;
    if (callback) callback(succeeded);
}

}  // namespace brisklane
