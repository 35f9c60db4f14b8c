#pragma once

#include <memory>

#include "foundation/network/HttpRequester.h"

namespace brisklane {

// Rejects replies to backend requests that don't come from the backend, such as web pages from a proxy, and replies
// that are incomplete. The request then throws a NetworkException, as if there had been no reply.
//
// Compresses large requests, such as saved games, if the backend can read them.
class BackendRequester : public IHttpRequester {
public:
    explicit BackendRequester(std::shared_ptr<IHttpRequester> requester) : requester(std::move(requester)) {}

    Task<HttpResponse> Request(HttpRequest request, std::stop_token stop = {}) override;

private:
    const std::shared_ptr<IHttpRequester> requester;
};

// How to recognise replies that don't come from the backend.
struct BackendProof {
    std::string Text;              // a success that contains it needs no check
    HttpRequest WithInvalidToken;  // the same request with an invalid token
    int Refusal = 401;             // the backend's status for `WithInvalidToken`
};

// Sends a request whose consequences can't be undone. After a refusal, or a success without `proof.Text`, also sends
// `proof.WithInvalidToken`. If the backend doesn't refuse that one, throws a NetworkException. A success is then
// accepted. A refused request is repeated, and only accepted as refused after several refusals.
Task<HttpResponse> RequestAndVerify(std::shared_ptr<IHttpRequester> requester, HttpRequest request, BackendProof proof,
                                    std::stop_token stop = {});

}  // namespace brisklane
