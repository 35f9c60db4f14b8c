#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/scene/SceneSingleton.h"

namespace engine {

struct HttpRequest;
}

namespace brisklane {

using namespace engine;

// Sends a JSON text to an address and only tells whether that failed.
class RestRequestManager : public SceneSingleton<RestRequestManager> {
public:
    // Makes the one manager at its first use.
    static RestRequestManager& Get() { return Ensure("RestRequest"); }
    // The request that was started last and has no answer yet.
    static const HttpRequest* PostReqObj();

    // Signs outside ASCII go out as question marks.
    void HttpPostReuest(std::string url, std::string jsonPayload, std::function<void(bool failed)> cb);

private:
    Routine Post(std::shared_ptr<const HttpRequest> request, std::function<void(bool failed)> cb);

    std::shared_ptr<const HttpRequest> postReqObj;
};
BOOST_DESCRIBE_STRUCT(RestRequestManager, (Component), ())

}  // namespace brisklane
