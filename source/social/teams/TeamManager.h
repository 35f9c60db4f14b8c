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

// The player's team, its feed, and what of it waits for the player. Every callback hears once, on the main thread;
// without a connection at once: none or false.
class TeamManager : public engine::Singleton<TeamManager> {
public:
    static constexpr int MAX_MEMBER_COUNT = 50;

    using Done = std::function<void(bool)>;

    // None without a team, and until it is loaded. Gone with the next answer: keep ids, no pointers.
    const ClanInfo* MyClan() const { return myClan ? &*myClan : nullptr; }
    bool IsDataLoaded() const { return isDataLoaded; }
    // The entries of the feed, in the order in which they came.
    const std::vector<ChatMessageInfo>& TeamActivities() const { return feed.Entries(); }
    int TeamNotificationCount() const { return feed.Waiting(); }

    // --- teams
    // Taken by whoever founds a team; settled here, as soon as the backend tells what has come of it.
    FoundingFee Fee;
    void CreateTeam(const std::string& name, const std::string& badge, const std::string& description, eClanType type,
                    int requiredLevel, Done callback);
    void EditTeam(const std::string& description, eClanType type, int requiredLevel, Done callback);
    // Answers whether the player has a team, once its members are known.
    void GetMyTeam(Done callback);
    void GetTeam(const std::string& teamId, std::function<void(std::optional<ClanInfo>)> callback);
    void GetTeamMembers(const std::string& teamId,
                        std::function<void(std::optional<std::vector<ClanMemberInfo>>)> callback);
    void SearchTeam(const std::string& name, std::function<void(std::optional<std::vector<ClanInfo>>)> callback);

    // --- members
    void JoinTeamRequest(const std::string& teamId, std::function<void(bool, const std::string& status)> callback);
    // Joins an open team. Whoever is in another one leaves it by that, and stays there if the new one does not take
    // them. Answers whether it has.
    void JoinTeam(const std::string& teamId, Done callback);
    // Loads what players ask of the team's owner.
    void GetTeamActivities(const std::string& userId, Done callback);
    void JoinTeamRequestResponse(const std::string& userId, bool accept, Done callback = {});
    void LeaveTeam(Done callback);
    void KickTeamMember(const std::string& userId, Done callback);

    // --- gifts
    void RequestLives(Done callback);
    // The request counts the life once it is given, and the player has some coins for it then. One that nobody has
    // answered yet is still on its way.
    void SendLives(const std::string& requestId, Done callback);
    void ClaimLife(const std::string& gifterId, const engine::DateTime& giftedAt, Done callback);

    void RemoveActivityItem(const std::string& messageId) { feed.Remove(messageId); }
    // Everything is fetched anew when it is next shown.
    void Reset();

private:
    friend Singleton;
    void Initialize() override;
    void Load();
    void LoadMembers();
    void TellWaiting(bool hasTeam);
    void Changed();
    void Take(const UserTeamResponseData& answer);
    void KeepGifts(const std::vector<GiftedLivesData>& gifters);
    void SettleFee(bool founded);
    void Leave();
    // The player's team if it is still this one, else none.
    ClanInfo* Mine(const std::string& teamId);

    Saved<std::string> myTeamId{"MyTeamID"};  // also tells the boards whose stars they count
    std::optional<ClanInfo> myClan;
    bool isDataLoaded = false;
    TeamFeed feed;
    LifeClaims claims;
    engine::CancelScope state;  // of the player's team, until somebody joins it, leaves it ...
    std::vector<Done> waiting;  // for the team, which is on its way
    bool isFounding = false;
};

}  // namespace brisklane
