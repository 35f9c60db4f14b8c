#include "backend/session/BackendRequester.h"

#include "backend/session/QuvoBackendService.h"
#include "engine/core/Format.h"
#include "engine/data/HttpAnswers.h"
#include "foundation/network/NetworkConnectionListener.h"

namespace brisklane {

Task<HttpResponse> BackendRequester::Request(HttpRequest request, std::stop_token stop) {
    QuvoBackendService& backend = QuvoBackendService::Instance();
    const std::string asked = request.Method + " " + request.Uri;
    const bool isForBackend = request.Uri.starts_with(backend.serverURL);
    const Task<HttpResponse> answering = requester->Request(std::move(request), std::move(stop));
    const HttpResponse answer = co_await answering;
    if (!isForBackend) co_return answer;
    if (const auto pause = RetryAfter(answer)) backend.LeaveAlone(*pause);
    if (const char* why = WhyVoid(answer))
        throw NetworkException(Format("Failed: {0} {1}, {2}", asked, answer.Status, why));
    NetworkConnectionListener::Instance().Hear(answer);
    co_return answer;
}

}  // namespace brisklane
