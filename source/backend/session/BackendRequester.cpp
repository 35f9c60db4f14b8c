/*
 * Wraps another requester and adds what requests to the backend need. Request() compresses large
 * bodies once a reply has announced gzip, throws if a reply is unusable, and takes the server time
 * from good ones; requests to other addresses pass through unchanged. RequestAndVerify() works on
 * top of a requester and tests doubtful replies with a second request that the backend must
 * refuse.
 */
#include "backend/session/BackendRequester.h"

#include <boost/algorithm/string/predicate.hpp>
#include <fmt/core.h>

#include "backend/session/BackendCall.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/data/GZip.h"
#include "engine/data/HttpResponseCheck.h"
#include "foundation/network/NetworkConnectionListener.h"

namespace brisklane {
namespace {

// In bytes: a body of 1024 is sent as it is, one of 1025 is compressed.
constexpr std::size_t largestUncompressedRequest = 1 << 10;

Task<HttpResponse> CompressAndSend(std::shared_ptr<IHttpRequester> requester, HttpRequest request,
                                   std::stop_token stop) {
    // Compresses a copy, because the original is needed if the server can't read gzip.
    // `request.Content` must be set.
    HttpRequest compressed = request;
    compressed.Content = AWAIT(RunOnWorker([body = *request.Content] { return GZip::CompressBytes(body); }));
    compressed.SetHeader("Content-Encoding", "gzip");
    const HttpResponse response = AWAIT(requester->Request(std::move(compressed), stop));
    constexpr int badRequest = 400, unsupportedMediaType = 415;
    // A 400 may also mean that the content itself is wrong. The uncompressed attempt settles this,
    // and its reply is the one the caller gets.
    if (response.Status != badRequest && response.Status != unsupportedMediaType) co_return response;
    // An older server may have replaced the one that could read it.
    Session().readsGzip = false;
    co_return AWAIT(requester->Request(std::move(request), std::move(stop)));
}

}  // namespace

Task<HttpResponse> BackendRequester::Request(HttpRequest request, std::stop_token stop) {
    // Built now, because the request is moved away before the error text needs it.
    const std::string requestLine = request.Method + " " + request.Uri;
    const bool isForBackend = request.Uri.starts_with(Session().serverURL);
    const bool isCompressed =
        isForBackend && Session().readsGzip && request.Content && request.Content->size() > largestUncompressedRequest;
    const HttpResponse response = AWAIT(isCompressed ? CompressAndSend(requester, std::move(request), std::move(stop))
                                                     : requester->Request(std::move(request), std::move(stop)));
    if (!isForBackend) co_return response;
    // Comes before the lines below, so that an unusable reply changes neither `readsGzip` nor the
    // server time.
    if (const char* why = WhyUnusable(response))
        throw NetworkException(fmt::format("Failed: {} {}, {}", requestLine, response.Status, why));
    const std::string* codings = response.Header("Accept-Encoding");
    if (codings && boost::icontains(*codings, "gzip")) Session().readsGzip = true;
    NetworkConnectionListener::Instance().UpdateServerTime(response);
    co_return response;
}

// Even if half of the replies come from something else, fewer than 1 in 500 wrong refusals are accepted.
Task<HttpResponse> RequestAndVerify(std::shared_ptr<IHttpRequester> requester, HttpRequest request, BackendProof proof,
                                    std::stop_token stop) {
    // The fifth refusal is returned without a probe. A wrong one therefore needs five false
    // refusals and four probes that the backend itself answers: at one half each, that is 1 in 2^9
    // = 512.
    constexpr int enoughRefusals = 5;
    for (int refusals = 1;; ++refusals) {
        const HttpResponse response = AWAIT(requester->Request(request, stop));
        const Reply reply = ReplyOf(response.Status);
        const bool isFinal = reply == Reply::Accepted ? response.Content.find(proof.Text) != std::string::npos
                                                      : refusals == enoughRefusals;
        // Reply::None decides nothing, so it needs no check. This includes 401, which
        // SendForReply() answers with a new token.
        if (isFinal || reply == Reply::None) co_return response;

        const HttpResponse probe = AWAIT(requester->Request(proof.WithInvalidToken, stop));
        if (probe.Status != proof.Refusal)
            throw NetworkException(
                fmt::format("Failed: {} {} {}, not from the backend: a request with an invalid token got {}",
                            request.Method, request.Uri, response.Status, probe.Status));
        if (reply == Reply::Accepted) co_return response;  // don't repeat it: some servers would count it twice
    }
}

}  // namespace brisklane
