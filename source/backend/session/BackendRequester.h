#pragma once

#include <memory>

#include "foundation/network/HttpRequester.h"

namespace brisklane {

// Rejects replies to backend requests that don't come from the backend, such as web pages from a proxy, and replies
// that are incomplete. The request then throws a NetworkException, as if there had been no reply.
class BackendRequester : public IHttpRequester {
public:
    explicit BackendRequester(std::shared_ptr<IHttpRequester> requester) : requester(std::move(requester)) {}

    Task<HttpResponse> Request(HttpRequest request, std::stop_token stop = {}) override;

private:
    const std::shared_ptr<IHttpRequester> requester;
};

// How to recognise replies that don't come from the backend.
struct BackendProof {
    std::string Text;              // in every successful reply
    HttpRequest WithInvalidToken;  // the same request with an invalid token
    int Refusal = 401;             // the backend's status for `WithInvalidToken`
};

// Sends a request whose consequences can't be undone. Accepts a refusal, or a success without `proof.Text`, only after
// several such replies. In between, sends `proof.WithInvalidToken`, which the backend must refuse each time. Otherwise
// throws a NetworkException. The request must be safe to repeat.
Task<HttpResponse> RequestAndVerify(std::shared_ptr<IHttpRequester> requester, HttpRequest request, BackendProof proof,
                                    std::stop_token stop = {});

}  // namespace brisklane
