/*
 * Turns the operations on teams and gifts into requests, and picks the sender by what the caller
 * must learn: `Fetch` for a record, `Send` for success alone, `SendForStatus` for success with the
 * name of the status, and `SendForReply` where a missing reply has to be told from a refusal. Ids
 * in paths go through `Path`. A gift of lives goes into the outbox instead, where `IsSendingLives`
 * looks for it.
 */
#include "backend/clients/QuvoTeamManager.h"

#include <algorithm>
#include <fmt/core.h>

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
    // The pattern has already been checked against the ids at the call, so it can be passed on as
    // a runtime string. The id "a/b" in "/v1.0/teams/{}" gives "/v1.0/teams/a%2Fb".
    return fmt::format(fmt::runtime(pattern), UriExtensions::EscapeDataString(ids)...);
}

// Takes the call by value, because callers pass a temporary that may be gone while the task still
// runs.
Task<JoinReply> SendForStatus(BackendCall call) {
    JoinReply reply;
    call.ReportsLastReply = true;  // the first one may only say that the token has expired
    // The handler may refer to `reply`, which lives in this coroutine until `Send` has finished.
    // Without a reply, the status stays empty.
    call.OnReply = [&reply, name = call.Name](const HttpResponse& response) {
        reply.status = StatusName(response.Status);
        LogInfo("{} {} {}", name, ToText(response.IsSuccess()), reply.status);
    };
    reply.isAccepted = AWAIT(Send(std::move(call)));
    co_return reply;
}

}  // namespace

Task<std::optional<TeamResponseData>> QuvoTeamManager::CreateTeam(const CreateTeamRequestData& requestData) {
    return Fetch<TeamResponseData>(
        {.Name = "CreateTeam", .Method = "POST", .Path = "/v1.0/teams", .Body = ToJson(requestData), .LogsBody = true});
}

Task<bool> QuvoTeamManager::EditTeam(const std::string& teamId, const EditTeamRequestData& requestData) {
    return Send({"EditTeam", "PUT", Path("/v1.0/teams/{}", teamId), ToJson(requestData)});
}

Task<std::optional<UserTeamResponseData>> QuvoTeamManager::GetMyTeam() {
    return Fetch<UserTeamResponseData>({"GetMyTeam", "GET", "/v1.0/teams/user"});
}

// Takes the id by value, because it is needed again after the wait, when a caller's string may be
// gone.
Task<std::optional<TeamResponseData>> QuvoTeamManager::GetTeam(std::string teamId) {
    // Stays 0 if there is no reply, so that a lost connection isn't mistaken for a missing team.
    int status = 0;
    const auto onReply = [&status](const HttpResponse& response) {
        status = response.Status;
        LogInfo("GetTeam {}", ToText(response.IsSuccess()));
    };
    std::optional<TeamResponseData> team = AWAIT(Fetch<TeamResponseData>({.Name = "GetTeam",
                                                                          .Method = "GET",
                                                                          .Path = Path("/v1.0/teams/{}", teamId),
                                                                          .OnReply = onReply,
                                                                          .ReportsLastReply = true}));
    constexpr int notFound = 404;
    // Tells a team that is gone from a failed request: a 404 yields a team with only its id, while
    // a 500 or no reply leaves `nullopt`.
    if (!team && status == notFound) team = {.id = teamId};
    co_return team;
}

Task<std::optional<TeamMembersResponseData>> QuvoTeamManager::GetTeamMembers(const std::string& teamId) {
    return Fetch<TeamMembersResponseData>(
        {.Name = "GetMembers", .Method = "GET", .Path = Path("/v1.0/teams/{}/members/page", teamId), .LogsBody = true});
}

Task<std::optional<SearchTeamResponseData>> QuvoTeamManager::SearchTeam(const std::string& name) {
    // An empty name leaves out the whole query instead of sending "?name=". Escaping turns "A&B"
    // into "?name=A%26B", so the name can't add a parameter.
    const std::string path = name.empty() ? "/v1.0/teams" : Path("/v1.0/teams?name={}", name);
    return Fetch<SearchTeamResponseData>({.Name = "SearchTeam", .Method = "GET", .Path = path, .LogsBody = true});
}

Task<std::optional<TeamResponseData>> QuvoTeamManager::JoinTeam(const std::string& teamId) {
    return Fetch<TeamResponseData>(
        {.Name = "JoinTeam", .Method = "POST", .Path = Path("/v1.0/teams/{}/join", teamId), .LogsBody = true});
}

Task<JoinReply> QuvoTeamManager::JoinTeamRequest(const std::string& teamId) {
    return SendForStatus({"JoinTeamRequest", "POST", Path("/v1.0/teams/{}/requests", teamId)});
}

Task<std::optional<std::vector<JoinRequestData>>> QuvoTeamManager::GetJoinTeamRequests(const std::string& teamId) {
    return Fetch<std::vector<JoinRequestData>>({"GetJoinTeamRequests", "GET", Path("/v1.0/teams/{}/requests", teamId)});
}

Task<JoinReply> QuvoTeamManager::JoinTeamRequestResponse(const std::string& teamId,
                                                         const JoinRequestReponseRequestData& requestData) {
    // Uses the same path as `JoinTeamRequest` and `GetJoinTeamRequests`. Only the method tells
    // asking (POST), listing (GET) and answering (PUT) apart.
    return SendForStatus(
        {"JoinTeamRequestResponse", "PUT", Path("/v1.0/teams/{}/requests", teamId), ToJson(requestData)});
}

Task<bool> QuvoTeamManager::LeaveTeam(const std::string& teamId) {
    // The user comes from the session, so this removes only the current player. Here the user
    // precedes the team, but in `KickTeamMember` the team comes first. Both are strings, so the
    // compiler wouldn't notice a swap.
    return Send({"LeaveTeam", "DELETE", Path("/v1.0/teams/users/{}/teams/{}", Session().userID, teamId)});
}

Task<bool> QuvoTeamManager::KickTeamMember(const std::string& memberId, const std::string& teamId) {
    return Send({"KickTeamMember", "DELETE", Path("/v1.0/teams/{}/members/{}", teamId, memberId)});
}

Task<Reply> QuvoTeamManager::ReplaceUser(const std::string& previousToken, bool movesTeam) {
    // The path names the session's user as the new account, so the session must have changed
    // before this call. The token of the former account travels in the body, and `movesTeam`
    // decides which of the two records carries it.
    return SendForReply({.Name = "ReplaceUser",
                         .Method = "POST",
                         .Path = Path("/v1.0/teams/users/{}/replace", Session().userID),
                         .Body = movesTeam ? ToJson(ReplaceUserRequestData{previousToken})
                                           : ToJson(FormerGuestRequestData{previousToken}),
                         .Id = NewGuid(),
                         .RefreshesToken = false});
}

Task<std::optional<LivesRequestResponse>> QuvoTeamManager::RequestLives() {
    return Fetch<LivesRequestResponse>(
        {.Name = "RequestLives", .Method = "POST", .Path = "/v1.0/gifting/request", .LogsBody = true});
}

Task<bool> QuvoTeamManager::SendLives(const std::string& requesterId, int coins) {
    // The body is the bare id of the requester, not JSON, because `IsSendingLives` compares the
    // bodies with an id.
    return Outbox::Instance().Enqueue(OutboxKind::SentLife, requesterId, coins);
}
bool QuvoTeamManager::IsSendingLives(const std::string& requesterId) const {
    const std::vector<std::string> requesters = Outbox::Instance().Bodies(OutboxKind::SentLife);
    // True while the outbox holds at least one gift for this teammate, however many there are.
    return std::ranges::find(requesters, requesterId) != requesters.end();
}

Task<Reply> QuvoTeamManager::ClaimLife(const std::string& gifterId, const DateTime& giftedAt) {
    // The time goes along with the giver's id, so that two gifts from the same teammate can be
    // told apart. The handler does nothing, since the caller learns the outcome from the returned
    // `Reply`.
    return SendForReply({.Name = "ClaimLife",
                         .Method = "POST",
                         .Path = "/v1.0/gifting/claim",
                         .Body = ToJson(ClaimLifeRequestData{gifterId, giftedAt}),
                         .Id = NewGuid(),
                         .OnReply = [](const HttpResponse&) {}});
}

}  // namespace brisklane
