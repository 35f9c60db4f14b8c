#pragma once

#include <string>

namespace engine {

struct HttpResponse;
}

namespace brisklane {

// 404: "NotFound". A status without a name is told by its number.
std::string StatusName(int status);

// For BackendCall::Answered: the usual line, and a second one with what a refusal says. A 401 is none, as the call goes
// out again. Some calls have lines that tell more of the status.
struct AnswerLog {
    std::string Name;
    bool OnlyOK = false;  // any status but 200 counts as a refusal
    bool LineWithStatus = false;
    bool RefusalWithReason = false;

    void operator()(const engine::HttpResponse& answer) const;
};

}  // namespace brisklane
