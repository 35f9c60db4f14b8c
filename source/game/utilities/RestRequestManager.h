#pragma once

#include <memory>
#include <string>

#include "engine/core/Task.h"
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

    // Returns true if it has failed. Replaces non-ASCII characters with question marks.
    Task<bool> HttpPostReuest(std::string url, std::string jsonPayload);

private:
    std::shared_ptr<const HttpRequest> postReqObj;
};
BOOST_DESCRIBE_STRUCT(RestRequestManager, (Component), ())

}  // namespace brisklane
