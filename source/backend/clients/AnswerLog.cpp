/*
 * Turns a reply into log lines: an information line for each reply, then a warning with the
 * content for a refusal. The flags of `AnswerLog` choose what counts as a refusal and how much of
 * the status the lines tell.
 */
#include "backend/clients/AnswerLog.h"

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
    // Compares only the `status` of each entry. A number that isn't in the table, such as 418,
    // comes back as "418".
    const auto* named = std::ranges::find(statusNames, status, [](const auto& one) { return one.status; });
    return named == std::end(statusNames) ? std::to_string(status) : named->name;
}

void AnswerLog::operator()(const HttpResponse& answer) const {
    const std::string status = StatusName(answer.Status);
    LogInfo("{} {}{}", Name, ToText(answer.IsSuccess()),
            LineWithStatus ? " " + status + " " + answer.ReasonPhrase : "");
    // With `OnlyOK`, a 201 gets the warning too, whatever `IsSuccess` says in the line above.
    const bool accepted = OnlyOK ? answer.Status == 200 : answer.IsSuccess();
    if (accepted || answer.Status == 401) return;
    const std::string reason = RefusalWithReason ? answer.ReasonPhrase + "  " : "";
    LogWarning("{} Error {} {}{}", Name, status, reason, answer.Content);
}

}  // namespace brisklane
