#pragma once

#include <functional>
#include <optional>
#include <stop_token>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "game/interfaces/LiveEvents.h"
#include "social/boards/BoardRows.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

enum class BoardState {
    Missing,  // nobody has asked since the player's score or team changed
    Asked,
    Outdated,  // asked, but the score or team has changed since
    Loaded,
    Failed  // what was there before stays
};

// One of the boards as it was received last.
template <class Row>
class Board {
public:
    // The backend answers with the rows, or with none after a failure.
    using Answer = std::function<void(std::optional<std::vector<Row>>)>;
    explicit Board(std::function<void(Answer)> ask) : ask(std::move(ask)) {}

    std::vector<Row> Rows;
    engine::Event<> Changed;

    BoardState State() const { return state; }
    bool IsThere() const { return state == BoardState::Loaded || state == BoardState::Failed; }
    // After a failed request, the earlier rows stay until another one succeeds.
    bool HasRows() const { return !Rows.empty() && (IsThere() || hasFailed); }
    // Unless it is there or on its way.
    void Fetch();
    // The answer; none after a failure.
    void Take(std::optional<std::vector<Row>> rows);
    // Another score or team counts now.
    void Invalidate() {
        if (state == BoardState::Asked) state = BoardState::Outdated;
        if (IsThere()) state = BoardState::Missing;
    }

private:
    const std::function<void(Answer)> ask;
    BoardState state = BoardState::Missing;
    bool hasFailed = false;  // the last request
};

struct PlayerBoard : Board<LeaderboardUserData> {
    using Board::Board;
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
    // When another account has come, nothing of the former one's is left to be seen.
    void ForgetOtherAccount();

    std::stop_token account;  // whose boards these are
};

}  // namespace brisklane
