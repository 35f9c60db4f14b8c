#include "backend/clients/ReplyLogger.h"

#include <algorithm>
#include <iterator>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/data/HttpClient.h"

namespace brisklane {

using namespace engine;

constexpr struct {
    int status;
    const char* name;
} statusNames[] = {
    {200, "OK"},
    {201, "Created"},
    {202, "Accepted"},
    {204, "NoContent"},
    {400, "BadRequest"},
    {401, "Unauthorized"},
    {403, "Forbidden"},
    {404, "NotFound"},
    {409, "Conflict"},
    {422, "UnprocessableEntity"},
    {429, "TooManyRequests"},
    {500, "InternalServerError"},
    {502, "BadGateway"},
    {503, "ServiceUnavailable"},
    {504, "GatewayTimeout"},
};

std::string StatusName(int status) {
    const auto* named = std::ranges::find(statusNames, status, [](const auto& one) { return one.status; });
    return named == std::end(statusNames) ? std::to_string(status) : named->name;
}

void ReplyLogger::operator()(const HttpResponse& response) const {
    const std::string status = StatusName(response.Status);
    LogInfo("{} {}{}", Name, ToText(response.IsSuccess()),
            LineWithStatus ? " " + status + " " + response.ReasonPhrase : "");
    const bool accepted = OnlyOK ? response.Status == 200 : response.IsSuccess();
    if (accepted || response.Status == 401) return;
    const std::string reason = RefusalWithReason ? response.ReasonPhrase + "  " : "";
    LogWarning("{} Error {} {}{}", Name, status, reason, response.Content);
}

}  // namespace brisklane
