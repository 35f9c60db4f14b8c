#pragma once

#include <memory>

#include "foundation/network/HttpRequester.h"

namespace brisklane {

// Who stands between the game and its backend answers, too, and such a page is nobody's word; what was cut on its way
// is none either. A request to the backend then fails with a NetworkException, as if no answer had come.
class BackendRequester : public IHttpRequester {
public:
    explicit BackendRequester(std::shared_ptr<IHttpRequester> requester) : requester(std::move(requester)) {}

    Task<HttpResponse> Request(HttpRequest request, std::stop_token stop = {}) override;

private:
    const std::shared_ptr<IHttpRequester> requester;
};

// By what the backend is told from those who answer in its place.
struct BackendProof {
    std::string Text;        // a success holds it
    HttpRequest AsStranger;  // the same request with a token that nobody has
    int Refusal = 401;       // the status that it gets
};

// For what can't be undone. A refusal, and a success without the text, is believed only when it comes again and again,
// from a backend that refuses a stranger each time in between. If somebody else answers, it fails with a
// NetworkException. The request must be one that can be repeated.
Task<HttpResponse> RequestForSure(std::shared_ptr<IHttpRequester> requester, HttpRequest request, BackendProof proof,
                                  std::stop_token stop = {});

}  // namespace brisklane
