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
    Missing,  // not requested since the player's score or team changed
    Asked,
    Outdated,  // requested, but the score or team has changed since
    Loaded,
    Failed  // earlier rows stay
};

template <class Row>
class Board {
public:
    // Receives the rows, or `std::nullopt` if the request failed.
    using Answer = std::function<void(std::optional<std::vector<Row>>)>;
    explicit Board(std::function<void(Answer)> ask) : ask(std::move(ask)) {}

    std::vector<Row> Rows;
    engine::Event<> Changed;

    BoardState State() const { return state; }
    bool IsThere() const { return state == BoardState::Loaded || state == BoardState::Failed; }
    // After a failed request, earlier rows stay until a request succeeds.
    bool HasRows() const { return !Rows.empty() && (IsThere() || hasFailed); }
    // Does nothing if the board is loaded or already requested.
    void Fetch();
    void Take(std::optional<std::vector<Row>> rows);
    // Call this when the player's score or team has changed.
    void Invalidate() {
        if (state == BoardState::Asked) state = BoardState::Outdated;
        if (IsThere()) state = BoardState::Missing;
    }

private:
    const std::function<void(Answer)> ask;
    BoardState state = BoardState::Missing;
    bool hasFailed = false;
};

struct PlayerBoard : Board<LeaderboardUserData> {
    using Board::Board;
    // The player's own place, even if it is below the last row. `std::nullopt` until the board has been loaded once.
    std::optional<LeaderboardUserData> OwnPlace;
};

// The four leaderboards, kept until the player's score or team changes. Main thread.
class LeaderboardManager : public engine::Singleton<LeaderboardManager>, public Leaderboard {
public:
    LeaderboardManager();

    // Posts the player's totals, then invalidates all boards.
    void PostScore() override;
    void InvalidateLoad();
    // Raised when visible boards should be reloaded.
    engine::Event<> Invalidated;
    // Loads all boards that are missing. Does nothing without a connection. After a failure, call this again when
    // `QuvoBackendService::AskAgain` is raised.
    void UpdateLeaderboardData();

    PlayerBoard World;
    PlayerBoard Country;
    Board<LeaderboardUserData> Friends;  // only if the account is linked with the social network
    Board<ClanLeaderboardItemInfo> Teams;

    // `GetTeamMembersLeaderboard` and `GetTeamScore` never call back if the request fails.
    void GetTeamMembersLeaderboard(const std::string& teamId,
                                   std::function<void(std::vector<ClanMemberInfo>)> callback);
    void GetTeamScore(const std::string& teamId, std::function<void(int)> callback);

private:
    // If the player has changed accounts, removes the old account's data from the boards.
    void ForgetOtherAccount();

    std::stop_token account;  // stops when the player changes accounts
};

}  // namespace brisklane
