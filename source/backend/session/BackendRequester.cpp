#include "backend/session/BackendRequester.h"

#include "backend/session/BackendCall.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Format.h"
#include "engine/data/HttpAnswers.h"
#include "foundation/network/NetworkConnectionListener.h"

namespace brisklane {

Task<HttpResponse> BackendRequester::Request(HttpRequest request, std::stop_token stop) {
    const std::string asked = request.Method + " " + request.Uri;
    const bool isForBackend = request.Uri.starts_with(QuvoBackendService::Instance().serverURL);
    const HttpResponse answer = AWAIT(requester->Request(std::move(request), std::move(stop)));
    if (!isForBackend) co_return answer;
    if (const char* why = WhyVoid(answer))
        throw NetworkException(Format("Failed: {0} {1}, {2}", asked, answer.Status, why));
    NetworkConnectionListener::Instance().Hear(answer);
    co_return answer;
}

// Even if half of the replies come from something else, fewer than 1 in 500 wrong refusals are accepted.
Task<HttpResponse> RequestForSure(std::shared_ptr<IHttpRequester> requester, HttpRequest request, BackendProof proof,
                                  std::stop_token stop) {
    constexpr int enoughRefusals = 5, enoughSilence = 2;
    int refusals = 0, silences = 0;
    while (true) {
        const HttpResponse answer = AWAIT(requester->Request(request, stop));
        const Reply reply = ReplyOf(answer.Status);
        const bool isProven = reply == Reply::Taken && answer.Content.find(proof.Text) != std::string::npos;
        if (isProven || reply == Reply::None) co_return answer;
        const bool isEnough = reply == Reply::Refused ? ++refusals == enoughRefusals : ++silences == enoughSilence;
        if (isEnough) co_return answer;

        const HttpResponse stranger = AWAIT(requester->Request(proof.AsStranger, stop));
        if (stranger.Status != proof.Refusal)
            throw NetworkException(
                Format("Failed: {0} {1} {2}, not from the backend: a request with an invalid token got {3}",
                       request.Method, request.Uri, answer.Status, stranger.Status));
    }
}

}  // namespace brisklane
