#pragma once

#include <functional>
#include <optional>
#include <stop_token>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "game/interfaces/LiveEvents.h"
#include "social/boards/LeaderboardRows.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

enum class LeaderboardState {
    Missing,  // not requested since the player's score or team changed
    Requested,
    Outdated,  // requested, but the score or team has changed since
    Loaded,
    Failed  // earlier rows stay
};

template <class Row>
class LeaderboardTable {
public:
    // Returns the rows, or `std::nullopt` if the request failed.
    using Request = std::function<engine::Task<std::optional<std::vector<Row>>>()>;
    explicit LeaderboardTable(Request request) : request(std::move(request)) {}

    std::vector<Row> Rows;
    engine::Event<> Changed;

    LeaderboardState State() const { return state; }
    bool IsDone() const { return state == LeaderboardState::Loaded || state == LeaderboardState::Failed; }
    // After a failed request, earlier rows stay until a request succeeds.
    bool HasRows() const { return !Rows.empty() && (IsDone() || hasFailed); }
    // Does nothing if the board is loaded or already requested.
    engine::Task<> Fetch();
    // Call this when the player's score or team has changed.
    void Invalidate() {
        if (state == LeaderboardState::Requested) state = LeaderboardState::Outdated;
        if (IsDone()) state = LeaderboardState::Missing;
    }

private:
    const Request request;
    LeaderboardState state = LeaderboardState::Missing;
    bool hasFailed = false;
};

struct PlayerLeaderboard : LeaderboardTable<LeaderboardUserData> {
    using LeaderboardTable::LeaderboardTable;
    // The player's own place, even if it is below the last row. `std::nullopt` until the board has been loaded once.
    std::optional<LeaderboardUserData> OwnRow;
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
    // `QuvoBackendService::Retry` is raised.
    void UpdateLeaderboardData();

    PlayerLeaderboard World;
    PlayerLeaderboard Country;
    LeaderboardTable<LeaderboardUserData> Friends;  // only if the account is linked with the social network
    LeaderboardTable<ClanLeaderboardItemInfo> Teams;

    // These return `std::nullopt` if the request fails.
    engine::Task<std::optional<std::vector<ClanMemberInfo>>> GetTeamMembersLeaderboard(const std::string& teamId);
    engine::Task<std::optional<int>> GetTeamScore(const std::string& teamId);

private:
    // If the player has changed accounts, removes the old account's data from the boards.
    void ClearAfterAccountChange();

    std::stop_token account;  // stops when the player changes accounts
};

}  // namespace brisklane
