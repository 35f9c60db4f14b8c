#include "backend/clients/QuvoTeamManager.h"

#include <algorithm>
#include <fmt/format.h>

#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Format.h"
#include "engine/core/Guid.h"
#include "engine/core/Log.h"
#include "foundation/network/StatusName.h"
#include "foundation/network/UriExtensions.h"

namespace brisklane {
namespace {

// Inserts ids into a path, and escapes them so that they can't change the rest of the path.
template <class... Ids>
std::string Path(fmt::format_string<Ids...> pattern, const Ids&... ids) {
    return fmt::format(fmt::runtime(pattern), UriExtensions::EscapeDataString(ids)...);
}

// The callback also receives the name of the reply's status, or "" if there was no reply.
void SendForStatus(BackendCall call, std::function<void(bool, const std::string&)> callback) {
    const auto status = std::make_shared<std::string>();
    call.ReportsLastReply = true;  // the first one may only say that the token has expired
    call.OnReply = [status, name = call.Name](const HttpResponse& response) {
        *status = StatusName(response.Status);
        LogInfo("{} {} {}", name, ToText(response.IsSuccess()), *status);
    };
    SendWithCallback(std::move(call), [status, callback = std::move(callback)](bool succeeded) {
        if (callback) callback(succeeded, *status);
    });
}

Task<> Claim(BackendCall call, std::function<void(std::optional<bool>)> callback) {
    const Reply reply = AWAIT(SendForReply(std::move(call)));
    if (callback) callback(reply == Reply::None ? std::nullopt : std::optional(reply == Reply::Accepted));
}

}  // namespace

void QuvoTeamManager::CreateTeam(const CreateTeamRequestData& requestData, Callback<TeamResponseData> callback) {
    Fetch<TeamResponseData>(
        {.Name = "CreateTeam", .Method = "POST", .Path = "/v1.0/teams", .Body = ToJson(requestData), .LogsBody = true},
        std::move(callback));
}

void QuvoTeamManager::EditTeam(const std::string& teamId, const EditTeamRequestData& requestData, Done callback) {
    SendWithCallback({"EditTeam", "PUT", Path("/v1.0/teams/{}", teamId), ToJson(requestData)}, std::move(callback));
}

void QuvoTeamManager::GetMyTeam(Callback<UserTeamResponseData> callback) {
    Fetch<UserTeamResponseData>({"GetMyTeam", "GET", "/v1.0/teams/user"}, std::move(callback));
}

void QuvoTeamManager::GetTeam(const std::string& teamId, Callback<TeamResponseData> callback) {
    const auto status = std::make_shared<int>();
    const auto onReply = [status](const HttpResponse& response) {
        *status = response.Status;
        LogInfo("GetTeam {}", ToText(response.IsSuccess()));
    };
    Fetch<TeamResponseData>({.Name = "GetTeam",
                             .Method = "GET",
                             .Path = Path("/v1.0/teams/{}", teamId),
                             .OnReply = onReply,
                             .ReportsLastReply = true},
                            [status, teamId, callback = std::move(callback)](std::optional<TeamResponseData> team) {
                                constexpr int notFound = 404;
                                if (!team && *status == notFound) team = {.id = teamId};
                                if (callback) callback(std::move(team));
                            });
}

void QuvoTeamManager::GetTeamMembers(const std::string& teamId, Callback<TeamMembersResponseData> callback) {
    Fetch<TeamMembersResponseData>(
        {.Name = "GetMembers", .Method = "GET", .Path = Path("/v1.0/teams/{}/members/page", teamId), .LogsBody = true},
        std::move(callback));
}

void QuvoTeamManager::SearchTeam(const std::string& name, Callback<SearchTeamResponseData> callback) {
    const std::string path = name.empty() ? "/v1.0/teams" : Path("/v1.0/teams?name={}", name);
    Fetch<SearchTeamResponseData>({.Name = "SearchTeam", .Method = "GET", .Path = path, .LogsBody = true},
                                  std::move(callback));
}

void QuvoTeamManager::JoinTeam(const std::string& teamId, Callback<TeamResponseData> callback) {
    Fetch<TeamResponseData>(
        {.Name = "JoinTeam", .Method = "POST", .Path = Path("/v1.0/teams/{}/join", teamId), .LogsBody = true},
        std::move(callback));
}

void QuvoTeamManager::JoinTeamRequest(const std::string& teamId,
                                      std::function<void(bool, const std::string&)> callback) {
    SendForStatus({"JoinTeamRequest", "POST", Path("/v1.0/teams/{}/requests", teamId)}, std::move(callback));
}

void QuvoTeamManager::GetJoinTeamRequests(const std::string& teamId, Callback<std::vector<JoinRequestData>> callback) {
    Fetch<std::vector<JoinRequestData>>({"GetJoinTeamRequests", "GET", Path("/v1.0/teams/{}/requests", teamId)},
                                        std::move(callback));
}

void QuvoTeamManager::JoinTeamRequestResponse(const std::string& teamId,
                                              const JoinRequestReponseRequestData& requestData,
                                              std::function<void(bool, const std::string&)> callback) {
    SendForStatus({"JoinTeamRequestResponse", "PUT", Path("/v1.0/teams/{}/requests", teamId), ToJson(requestData)},
                  std::move(callback));
}

void QuvoTeamManager::LeaveTeam(const std::string& teamId, Done callback) {
    const std::string& userId = Session().userID;
    SendWithCallback({"LeaveTeam", "DELETE", Path("/v1.0/teams/users/{}/teams/{}", userId, teamId)},
                     std::move(callback));
}

void QuvoTeamManager::KickTeamMember(const std::string& memberId, const std::string& teamId, Done callback) {
    SendWithCallback({"KickTeamMember", "DELETE", Path("/v1.0/teams/{}/members/{}", teamId, memberId)},
                     std::move(callback));
}

Task<Reply> QuvoTeamManager::ReplaceUser(const std::string& previousToken) {
    return SendForReply({.Name = "ReplaceUser",
                         .Method = "POST",
                         .Path = Path("/v1.0/teams/users/{}/replace", Session().userID),
                         .Body = ToJson(ReplaceUserRequestData{previousToken}),
                         .Id = NewGuid(),
                         .RefreshesToken = false});
}

void QuvoTeamManager::RequestLives(Callback<LivesRequestResponse> callback) {
    Fetch<LivesRequestResponse>(
        {.Name = "RequestLives", .Method = "POST", .Path = "/v1.0/gifting/request", .LogsBody = true},
        std::move(callback));
}

void QuvoTeamManager::SendLives(const std::string& requesterId, int coins, Done callback) {
    Outbox::Instance().Enqueue(OutboxKind::SentLife, requesterId, std::move(callback), coins);
}
bool QuvoTeamManager::IsSendingLives(const std::string& requesterId) const {
    const std::vector<std::string> requesters = Outbox::Instance().Bodies(OutboxKind::SentLife);
    return std::ranges::find(requesters, requesterId) != requesters.end();
}

void QuvoTeamManager::ClaimLife(const std::string& gifterId, const DateTime& giftedAt,
                                std::function<void(std::optional<bool>)> callback) {
    Claim({.Name = "ClaimLife",
           .Method = "POST",
           .Path = "/v1.0/gifting/claim",
           .Body = ToJson(ClaimLifeRequestData{gifterId, giftedAt}),
           .Id = NewGuid(),
           .OnReply = [](const HttpResponse&) {}},
          std::move(callback));
}

}  // namespace brisklane
