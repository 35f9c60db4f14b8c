#pragma once

#include <optional>
#include <string>
#include <vector>

#include "backend/session/BackendCall.h"
#include "backend/wire/TeamRecords.h"
#include "engine/core/Singleton.h"

namespace brisklane {

struct JoinReply {
    bool isAccepted = false;
    std::string status;  // such as "Conflict", or an empty string if there was no reply
};

// Requests for teams, and for lives that teammates give each other. After a failure, they return `nullopt` or false.
class QuvoTeamManager : public engine::Singleton<QuvoTeamManager> {
public:
    // --- teams
    Task<std::optional<TeamResponseData>> CreateTeam(const CreateTeamRequestData& requestData);
    Task<bool> EditTeam(const std::string& teamId, const EditTeamRequestData& requestData);
    Task<std::optional<UserTeamResponseData>> GetMyTeam();
    // If the team doesn't exist any more, returns a team without members.
    Task<std::optional<TeamResponseData>> GetTeam(std::string teamId);
    Task<std::optional<TeamMembersResponseData>> GetTeamMembers(const std::string& teamId);
    // Without a name, the backend chooses some teams.
    Task<std::optional<SearchTeamResponseData>> SearchTeam(const std::string& name);

    // --- members
    Task<std::optional<TeamResponseData>> JoinTeam(const std::string& teamId);
    // The status is "Conflict" if the player has already asked or must leave another team first.
    Task<JoinReply> JoinTeamRequest(const std::string& teamId);
    Task<std::optional<std::vector<JoinRequestData>>> GetJoinTeamRequests(const std::string& teamId);
    // The status is "Forbidden" if the team can't take the player, and "NotFound" if the player doesn't want to join
    // any more.
    Task<JoinReply> JoinTeamRequestResponse(const std::string& teamId,
                                            const JoinRequestReponseRequestData& requestData);
    Task<bool> LeaveTeam(const std::string& teamId);
    Task<bool> KickTeamMember(const std::string& memberId, const std::string& teamId);
    // Reports that the player has changed to this account from the one with this token. If `movesTeam` is false, that
    // one was a guest, and keeps its place in the team.
    static Task<Reply> ReplaceUser(const std::string& previousToken, bool movesTeam);

    // --- gifts
    Task<std::optional<LivesRequestResponse>> RequestLives();
    // Puts the gift into the outbox. When the backend accepts it, the player gets `coins`. Returns the result of the
    // first attempt.
    Task<bool> SendLives(const std::string& requesterId, int coins);
    bool IsSendingLives(const std::string& requesterId) const;
    // After `Reply::None`, claim the life again, because it is unknown whether the player got it.
    Task<Reply> ClaimLife(const std::string& gifterId, const engine::DateTime& giftedAt);
};

inline QuvoTeamManager& TeamClient() { return QuvoTeamManager::Instance(); }

}  // namespace brisklane
