#pragma once

#include <string>

namespace engine {

struct HttpResponse;
}

namespace brisklane {

// Logs the reply to a backend call, and the content of a refusal in a second line. Status 401 doesn't count as a
// refusal, because the call is then repeated. Use it as `BackendCall::OnReply`.
struct ReplyLogger {
    std::string Name;
    bool OnlyOK = false;  // any status except 200 counts as a refusal
    bool LineWithStatus = false;
    bool RefusalWithReason = false;

    void operator()(const engine::HttpResponse& response) const;
};

}  // namespace brisklane
