#pragma once

namespace engine {

struct HttpResponse;

// Returns why the content of a response is unusable, whatever its status, or `nullptr` if it looks fine. It may be a
// web page from a gateway, a filter or the sign-in to a public network. It may also be truncated JSON, or binary data.
const char* WhyUnusable(const HttpResponse& response);

}  // namespace engine
