#pragma once

#include <functional>
#include <optional>
#include <stop_token>
#include <string>
#include <vector>

#include "engine/core/Era.h"
#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "game/neighbours/LiveEvents.h"
#include "social/boards/BoardRows.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

// One of the boards as it was received last.
template <class Row>
struct Board {
    std::vector<Row> Rows;
    // An answer, or a failure, has come since the player's score or team changed.
    bool IsLoaded = false;
    bool HasFailed = false;
    bool IsAsked = false;
    engine::Era Standings;  // until a score or a team changes
    engine::Event<> Changed;

    void Invalidate() {
        IsLoaded = false;
        Standings.End();
    }

    bool IsDue() const { return !IsAsked && (!IsLoaded || HasFailed); }
};

struct PlayerBoard : Board<LeaderboardUserData> {
    // The player's own place, also when it lies below the last row. None until the board came once.
    std::optional<LeaderboardUserData> OwnPlace;
};

// The four boards, kept until the player's score or team changes. Main thread.
class LeaderboardManager : public engine::Singleton<LeaderboardManager>, public Leaderboard {
public:
    LeaderboardManager();

    // Posts the player's totals; all boards are then fetched anew.
    void PostScore() override;
    void InvalidateLoad();
    // Whoever shows the boards has them fetched anew.
    engine::Event<> Invalidated;
    // Fetches the boards that are missing; nothing without a connection. After a failure the backend's next AskAgain
    // tells when to call this again.
    void UpdateLeaderboardData();

    PlayerBoard World;
    PlayerBoard Country;
    Board<LeaderboardUserData> Friends;  // only for players who have linked their account with the social network
    Board<ClanLeaderboardItemInfo> Teams;

    // The callbacks of these two hear nothing when there is no answer.
    void GetTeamMembersLeaderboard(const std::string& teamId,
                                   std::function<void(std::vector<ClanMemberInfo>)> callback);
    void GetTeamScore(const std::string& teamId, std::function<void(int)> callback);

private:
    void FetchDueBoards();
    // When another account has come, nothing of the former one's is left to be seen.
    void ForgetOtherAccount();

    bool isUpdateDue = false;  // once the backend has heard of the player's score
    std::stop_token account;   // whose boards these are
};

}  // namespace brisklane
