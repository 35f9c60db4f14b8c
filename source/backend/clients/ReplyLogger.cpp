/*
 * Writes an info line for a backend reply and, unless the reply is accepted or has status 401, a
 * warning with the reply's content.
 */
#include "backend/clients/ReplyLogger.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/data/HttpClient.h"
#include "foundation/network/StatusName.h"

namespace brisklane {

using namespace engine;

void ReplyLogger::operator()(const HttpResponse& response) const {
    const std::string status = StatusName(response.Status);
    LogInfo("{} {}{}", Name, ToText(response.IsSuccess()),
            LineWithStatus ? " " + status + " " + response.ReasonPhrase : "");
    // With `OnlyOK`, a 204 gets the warning too, whatever `IsSuccess` reported in the line above.
    const bool accepted = OnlyOK ? response.Status == 200 : response.IsSuccess();
    if (accepted || response.Status == 401) return;
    const std::string reason = RefusalWithReason ? response.ReasonPhrase + "  " : "";
    LogWarning("{} Error {} {}{}", Name, status, reason, response.Content);
}

}  // namespace brisklane
