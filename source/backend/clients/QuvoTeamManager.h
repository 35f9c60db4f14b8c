#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "backend/session/BackendCall.h"
#include "backend/wire/TeamRecords.h"
#include "engine/core/Singleton.h"

namespace brisklane {

// Teams and the lives that team mates give each other, as the backend offers them. Every callback hears once, on the
// main thread: what was asked for, or none (false) for any failure.
class QuvoTeamManager : public engine::Singleton<QuvoTeamManager> {
public:
    template <class Record>
    using Callback = std::function<void(std::optional<Record>)>;
    using Done = std::function<void(bool)>;

    // --- teams
    void CreateTeam(const CreateTeamRequestData& requestData, Callback<TeamResponseData> callback);
    void EditTeam(const std::string& teamId, const EditTeamRequestData& requestData, Done callback);
    void GetMyTeam(Callback<UserTeamResponseData> callback);
    // A team that is gone has no members.
    void GetTeam(const std::string& teamId, Callback<TeamResponseData> callback);
    void GetTeamMembers(const std::string& teamId, Callback<TeamMembersResponseData> callback);
    // Without a name some teams, as the backend chooses them.
    void SearchTeam(const std::string& name, Callback<SearchTeamResponseData> callback);

    // --- members
    void JoinTeam(const std::string& teamId, Callback<TeamResponseData> callback);
    // The callback also hears the first answer's status: "Conflict" for a player who has already asked, "" when none
    // came.
    void JoinTeamRequest(const std::string& teamId, std::function<void(bool, const std::string& status)> callback);
    void GetJoinTeamRequests(const std::string& teamId, Callback<std::vector<JoinRequestData>> callback);
    void JoinTeamRequestResponse(const std::string& teamId, const JoinRequestReponseRequestData& requestData,
                                 Done callback = {});
    void LeaveTeam(const std::string& teamId, Done callback);
    void KickTeamMember(const std::string& memberId, const std::string& teamId, Done callback);
    // The account takes over the place in the team of the one whose token this is.
    static Task<Reply> ReplaceUser(const std::string& previousToken);

    // --- gifts
    void RequestLives(Callback<LivesRequestResponse> callback);
    // Brings the player some coins once the backend has taken it, after as many tries as that needs. The callback hears
    // of the first one.
    void SendLives(const std::string& requesterId, int coins, Done callback);
    bool IsSendingLives(const std::string& requesterId) const;
    // Answers none when nobody knows whether the life was granted: claim it again.
    void ClaimLife(const std::string& gifterId, const engine::DateTime& giftedAt,
                   std::function<void(std::optional<bool> claimed)> callback);
};

}  // namespace brisklane
