#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "backend/session/BackendCall.h"
#include "backend/wire/TeamRecords.h"
#include "engine/core/Singleton.h"

namespace brisklane {

// Requests for teams, and for lives that teammates give each other. Every callback is called once, on the main thread.
// After a failure, it receives `nullopt` or false.
class QuvoTeamManager : public engine::Singleton<QuvoTeamManager> {
public:
    template <class Record>
    using Callback = std::function<void(std::optional<Record>)>;
    using Done = std::function<void(bool)>;

    // --- teams
    void CreateTeam(const CreateTeamRequestData& requestData, Callback<TeamResponseData> callback);
    void EditTeam(const std::string& teamId, const EditTeamRequestData& requestData, Done callback);
    void GetMyTeam(Callback<UserTeamResponseData> callback);
    // If the team doesn't exist any more, the callback receives a team without members.
    void GetTeam(const std::string& teamId, Callback<TeamResponseData> callback);
    void GetTeamMembers(const std::string& teamId, Callback<TeamMembersResponseData> callback);
    // Without a name, the backend chooses some teams.
    void SearchTeam(const std::string& name, Callback<SearchTeamResponseData> callback);

    // --- members
    void JoinTeam(const std::string& teamId, Callback<TeamResponseData> callback);
    // The callback also receives the status of the reply: "Conflict" if the player has already asked or must
    // leave another team first, or an empty string if there was no reply.
    void JoinTeamRequest(const std::string& teamId, std::function<void(bool, const std::string& status)> callback);
    void GetJoinTeamRequests(const std::string& teamId, Callback<std::vector<JoinRequestData>> callback);
    // The callback also receives the status of the reply: "Forbidden" if the team can't take the player, and
    // "NotFound" if the player doesn't want to join any more.
    void JoinTeamRequestResponse(const std::string& teamId, const JoinRequestReponseRequestData& requestData,
                                 std::function<void(bool, const std::string& status)> callback = {});
    void LeaveTeam(const std::string& teamId, Done callback);
    void KickTeamMember(const std::string& memberId, const std::string& teamId, Done callback);
    // Gives this account the place in the team that belongs to the account with this token.
    static Task<Reply> ReplaceUser(const std::string& previousToken);

    // --- gifts
    void RequestLives(Callback<LivesRequestResponse> callback);
    // Puts the gift into the outbox. When the backend accepts it, the player gets `coins`. The callback receives the
    // result of the first attempt.
    void SendLives(const std::string& requesterId, int coins, Done callback);
    bool IsSendingLives(const std::string& requesterId) const;
    // The callback receives `nullopt` if it is unknown whether the player got the life. Claim it again in that case.
    void ClaimLife(const std::string& gifterId, const engine::DateTime& giftedAt,
                   std::function<void(std::optional<bool> claimed)> callback);
};

inline QuvoTeamManager& TeamClient() { return QuvoTeamManager::Instance(); }

}  // namespace brisklane
