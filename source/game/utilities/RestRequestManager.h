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

// Sends JSON to a URL and only reports whether that failed.
class RestRequestManager : public SceneSingleton<RestRequestManager> {
public:
    static RestRequestManager& Get() { return Ensure("RestRequest"); }
    // The last request, or `nullptr` if it has been answered.
    static const HttpRequest* PostReqObj();

    // Replaces non-ASCII characters with question marks.
    void HttpPostReuest(std::string url, std::string jsonPayload, std::function<void(bool failed)> cb);

private:
    Routine Post(std::shared_ptr<const HttpRequest> request, std::function<void(bool failed)> cb);

    std::shared_ptr<const HttpRequest> postReqObj;
};
BOOST_DESCRIBE_STRUCT(RestRequestManager, (Component), ())

}  // namespace brisklane
