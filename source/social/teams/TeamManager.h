#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/CancelScope.h"
#include "engine/core/DateTime.h"
#include "engine/core/Singleton.h"
#include "game/profile/Saved.h"
#include "social/teams/ClanInfo.h"
#include "social/teams/FoundingFee.h"
#include "social/teams/LifeClaims.h"
#include "social/teams/TeamFeed.h"

namespace brisklane {

// The player's team, its feed, and the number of entries that wait for the player. Every callback is called once, on
// the main thread. Without a connection, it receives `std::nullopt` or false immediately.
class TeamManager : public engine::Singleton<TeamManager> {
public:
    static constexpr int MAX_MEMBER_COUNT = 50;

    using Done = std::function<void(bool)>;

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
    void CreateTeam(const std::string& name, const std::string& badge, const std::string& description, eClanType type,
                    int requiredLevel, Done callback);
    void EditTeam(const std::string& description, eClanType type, int requiredLevel, Done callback);
    // `callback` receives whether the player has a team, after its members have been loaded.
    void GetMyTeam(Done callback);
    void GetTeam(const std::string& teamId, std::function<void(std::optional<ClanInfo>)> callback);
    void GetTeamMembers(const std::string& teamId,
                        std::function<void(std::optional<std::vector<ClanMemberInfo>>)> callback);
    void SearchTeam(const std::string& name, std::function<void(std::optional<std::vector<ClanInfo>>)> callback);

    // --- members
    void JoinTeamRequest(const std::string& teamId, std::function<void(bool, const std::string& status)> callback);
    // Joins an open team. If the backend requires it, the player leaves the old team first, and has no team if the new
    // one then rejects the player. `callback` receives whether the player has joined.
    void JoinTeam(const std::string& teamId, Done callback);
    // If `userId` is the team's owner, adds requests to join to the feed.
    void GetTeamActivities(const std::string& userId, Done callback);
    // `callback` receives the status like that of `QuvoTeamManager`.
    void JoinTeamRequestResponse(const std::string& userId, bool accept,
                                 std::function<void(bool, const std::string& status)> callback = {});
    void LeaveTeam(Done callback);
    void KickTeamMember(const std::string& userId, Done callback);

    // --- gifts
    void RequestLives(Done callback);
    // Sends a life, which earns the player some coins. If there is no reply, `callback` receives false, but the life is
    // still on its way and the request already counts it.
    void SendLives(const std::string& requestId, Done callback);
    void ClaimLife(const std::string& gifterId, const engine::DateTime& giftedAt, Done callback);

    void RemoveActivityItem(const std::string& messageId) { feed.Remove(messageId); }
    // Forgets the team, so that it is loaded again when it is next shown.
    void Reset();

private:
    friend Singleton;
    void Initialize() override;
    void Load();
    void LoadMembers();
    void NotifyWaiting(bool hasTeam);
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
    engine::CancelScope state;  // ends whenever the player's team may have changed
    std::vector<Done> waiting;  // called when the team has been loaded
    bool isFounding = false;
};

inline TeamManager& Teams() { return TeamManager::Instance(); }

}  // namespace brisklane
