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

}  // namespace brisklane
