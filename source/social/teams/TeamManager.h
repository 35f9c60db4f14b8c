#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "backend/clients/QuvoTeamManager.h"
#include "engine/core/CancelScope.h"
#include "engine/core/DateTime.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "game/profile/Saved.h"
#include "social/teams/ClanInfo.h"
#include "social/teams/FoundingFee.h"
#include "social/teams/LifeClaims.h"
#include "social/teams/TeamFeed.h"

namespace brisklane {

// The player's team, its feed, and the number of entries that wait for the player. Without a connection, the tasks
// finish immediately, with `std::nullopt` or false. Main thread.
class TeamManager : public engine::Singleton<TeamManager> {
public:
    static constexpr int MAX_MEMBER_COUNT = 50;

    // `nullptr` if the player has no team or the team hasn't been loaded yet. The next reply invalidates the pointer,
    // so keep ids instead.
    const ClanInfo* MyClan() const { return myClan ? &*myClan : nullptr; }
    // True if the player has a team, even if it hasn't been loaded yet.
    bool IsMember() const { return !myTeamId.Get().empty(); }
    bool IsDataLoaded() const { return isDataLoaded; }
    // Not sorted by time.
    const std::vector<ChatMessageInfo>& TeamActivities() const { return feed.Entries(); }
    int TeamNotificationCount() const { return feed.WaitingCount(); }

    // --- teams
    // Take the fee before calling `CreateTeam`. It is settled here as soon as the outcome is known.
    FoundingFee Fee;
    engine::Task<bool> CreateTeam(std::string name, std::string badge, std::string description, eClanType type,
                                  int requiredLevel);
    engine::Task<bool> EditTeam(std::string description, eClanType type, int requiredLevel);
    // Returns true if the player has a team, after its members have been loaded.
    engine::Task<bool> GetMyTeam();
    engine::Task<std::optional<ClanInfo>> GetTeam(std::string teamId);
    engine::Task<std::optional<std::vector<ClanMemberInfo>>> GetTeamMembers(std::string teamId);
    engine::Task<std::optional<std::vector<ClanInfo>>> SearchTeam(std::string name);

    // --- members
    engine::Task<JoinReply> JoinTeamRequest(std::string teamId);
    // Joins an open team. If the backend requires it, the player leaves the old team first, and has no team if the new
    // one then rejects the player.
    engine::Task<bool> JoinTeam(std::string teamId);
    // If `userId` is the team's owner, adds requests to join to the feed.
    engine::Task<bool> GetTeamActivities(std::string userId);
    engine::Task<JoinReply> JoinTeamRequestResponse(std::string userId, bool accept);
    engine::Task<bool> LeaveTeam();
    engine::Task<bool> KickTeamMember(std::string userId);

    // --- gifts
    engine::Task<bool> RequestLives();
    // Sends a life, which earns the player some coins. If there is no reply, returns false, but the life is still on
    // its way and the request already counts it.
    engine::Task<bool> SendLives(std::string requestId);
    // Add the life in `callback`: the player then gets it exactly once, even if the game is killed at any point.
    engine::Task<> ClaimLife(std::string gifterId, engine::DateTime giftedAt,
                             std::function<void(bool claimed)> callback);

    void RemoveActivityItem(const std::string& messageId) { feed.Remove(messageId); }
    // Forgets the team, so that it is loaded again when it is next shown.
    void Reset();

private:
    friend Singleton;
    void Initialize() override;
    engine::Task<> Load();
    engine::Task<> LoadScore(std::string team);
    void FinishLoading(bool hasTeam);
    void Changed();
    void Apply(const UserTeamResponseData& response);
    void UpdateGifts(const std::vector<GiftedLivesData>& gifters);
    void SettleFee(bool founded);
    void Leave();
    // Returns the player's team if it has this id, else `nullptr`.
    ClanInfo* FindMyClan(const std::string& teamId);

    Saved<std::string> myTeamId{"MyTeamID"};  // `LeaderboardManager` reads it, too
    std::optional<ClanInfo> myClan;
    bool isDataLoaded = false;
    TeamFeed feed;
    LifeClaims claims;
    engine::CancelScope state;                        // ends whenever the player's team may have changed
    std::optional<engine::TaskSource<bool>> loading;  // the result of `GetMyTeam`, while a request is under way
    bool isFounding = false;
};

inline TeamManager& Teams() { return TeamManager::Instance(); }

}  // namespace brisklane
