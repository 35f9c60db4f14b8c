/*
 * Loads and caches the four leaderboards and posts the player's totals. A table's Fetch awaits its
 * request, in which Convert turns the backend's reply into ranked rows, then stores the rows and
 * raises Changed for the panels. Invalidate marks a table as out of date without loading it; the
 * Invalidated event tells listeners to call UpdateLeaderboardData, which starts the fetches. This
 * state is shared without locks, so it must stay on the main thread.
 */
#include "social/boards/LeaderboardManager.h"

#include <algorithm>
#include <boost/algorithm/string/case_conv.hpp>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/clients/QuvoLeaderboardManager.h"
#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Log.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "social/accounts/BackendServiceManager.h"

namespace brisklane {
namespace {

LeaderboardPostRequestData Totals() {
    LeaderboardPostRequestData totals{.name = Player().PlayerName,
                                      .teamId = CustomDataManager::Instance()->GetString("MyTeamID", ""),
                                      .level = Player().CurrentMatchThreeLevel,
                                      .stars = Player().TotalStars};
    // Trophies are sent only when above 0, so a missing entry means none.
    if (const int trophies = Player().LeagueTrophiesCount; trophies > 0)
        totals.metadata = {{"league_trophies", std::to_string(trophies)}};
    return totals;
}

// Builds the player's place from local values, so name, level and stars are current even if the
// reply is older. The rank found in `rows` wins over `rankBelow`: if the filter dropped two
// players above the player, place 5 in the reply becomes 3.
LeaderboardUserData OwnRow(const std::vector<LeaderboardUserData>& rows, int rankBelow) {
    const std::string& id = Account().UserId();
    const auto own = std::ranges::find(rows, id, &LeaderboardUserData::UserID);
    LeaderboardUserData place;
    place.Rank = own == rows.end() ? rankBelow : own->Rank;
    place.UserID = id;
    place.UserName = Player().PlayerName;
    place.CurrentLevel = Player().CurrentMatchThreeLevel;
    place.TotalStars = Player().TotalStars;
    if (const int trophies = Player().LeagueTrophiesCount; trophies > 0)
        place.LeagueTrophies = std::to_string(trophies);
    return place;
}

// Converts a reply with `read`.
template <class Reply, class Read>
engine::Task<std::optional<std::invoke_result_t<Read, Reply>>> Convert(engine::Task<std::optional<Reply>> request,
                                                                       Read read) {
    const std::optional<Reply> reply = co_await request;
    // After a failure `read` does not run, so a player board keeps its earlier OwnRow.
    if (!reply) co_return std::nullopt;
    co_return read(*reply);
}

// Besides returning the rows, the reader sets the board's OwnRow, before Fetch has stored the
// rows.
auto ReadPlayers(PlayerLeaderboard& board) {
    return [&board](const LeaderboardResponseData& reply) {
        const int maxLevels = Miscellaneous().MaxLevels;
        // The larger limit counts, so players on levels that this device's configuration does not
        // have yet are kept: with 100 here and 120 in the reply, level 115 stays.
        auto rows = RankPlayers(reply.scores, std::max(maxLevels, reply.levels));
        board.OwnRow = OwnRow(rows, reply.rank);
        return rows;
    };
}

std::vector<ClanMemberInfo> ReadMembers(const QuvoLeaderboardManager::Players& players) {
    std::vector<ClanMemberInfo> members;
    for (const LeaderboardResponseItem& player : players) {
        ClanMemberInfo& member = members.emplace_back();
        member.Rank = static_cast<int>(members.size());
        member.ID = player.uid;
        member.Name = player.name;
        member.Level = player.level;
        member.TotalStars = player.stars;
    }
    return members;
}

}  // namespace

template <class Row>
engine::Task<> LeaderboardTable<Row>::Fetch() {
    // A Failed board may be requested again; Requested and Outdated ones already have a Fetch
    // under way.
    if (state != LeaderboardState::Missing && state != LeaderboardState::Failed) co_return;
    state = LeaderboardState::Requested;
    // Send waiting scores first, so that the board includes the player's latest one.
    if (!Outbox::Instance().Bodies(OutboxKind::Score).empty()) AWAIT(Outbox::Instance().SendAll());
    std::optional<std::vector<Row>> rows = AWAIT(request());
    // Read after the wait, because Invalidate may have changed the state meanwhile.
    const bool isOutdated = state == LeaderboardState::Outdated;
    hasFailed = !rows;
    // An outdated reply counts as Missing even if it succeeded; otherwise the Fetch below would
    // return at once.
    state = isOutdated ? LeaderboardState::Missing : rows ? LeaderboardState::Loaded : LeaderboardState::Failed;
    if (rows) {
        Rows = std::move(*rows);
        if (!Rows.empty()) engine::LogInfo("Leaderboard of {}, led by {}", Rows.size(), Rows.front().ToString());
    } else {
        Session().RetryLater();
    }
    Changed();
    if (isOutdated) Fetch();
}
template class LeaderboardTable<LeaderboardUserData>;

LeaderboardManager::LeaderboardManager()
    : World([this] { return Convert(LeaderboardClient().GetGlobalLeaderboard(), ReadPlayers(World)); }),
      Country([this] {
          const std::string country = boost::to_lower_copy(Player().PlayerCountry);
          return Convert(LeaderboardClient().GetCountryLeaderboard(country), ReadPlayers(Country));
      }),
      Friends([] { return Convert(LeaderboardClient().GetFriendsLeaderboard(), RankFriends); }),
      Teams([] { return Convert(LeaderboardClient().GetTeamsLeaderboard(), RankTeams); }),
      account(Session().account.StopToken()) {
    Register();
    AccountLinks().FriendsSent.Add([this] {
        Friends.Invalidate();
        Invalidated();
    });
}

void LeaderboardManager::PostScore() {
    const LeaderboardPostRequestData totals = Totals();
    // At level 11 the limit is 3 * 10 = 30 stars; with 31 nothing is posted and the boards stay
    // valid.
    if (totals.stars > MaxStarsAt(totals.level)) return engine::LogWarning("PostScore: TotalStars out of range");
    LeaderboardClient().PostScore(totals);
    InvalidateLoad();
}

// The tables are invalidated before the event, because a listener may fetch at once and Fetch
// skips loaded tables.
void LeaderboardManager::InvalidateLoad() {
    World.Invalidate();
    Country.Invalidate();
    Friends.Invalidate();
    Teams.Invalidate();
    Invalidated();
}

void LeaderboardManager::UpdateLeaderboardData() {
    if (!Account().IsInternetReachable()) return;
    ClearAfterAccountChange();
    World.Fetch();
    Country.Fetch();
    if (AccountLinks().HasProvider(AuthProvider::Facebook)) Friends.Fetch();
    Teams.Fetch();
}

void LeaderboardManager::ClearAfterAccountChange() {
    if (!account.stop_requested()) return;
    // Replace the token before InvalidateLoad: its event can lead back here through
    // LeaderboardsScreen::Refresh, and a token that is still stopped would make the calls repeat
    // without end.
    account = Session().account.StopToken();
    InvalidateLoad();
    // HasRows can show earlier rows after a failed request, so the old account's friends must go.
    // On the world and country boards only OwnRow belongs to the account.
    Friends.Rows.clear();
    World.OwnRow.reset();
    Country.OwnRow.reset();
    Friends.Changed();
}

engine::Task<std::optional<std::vector<ClanMemberInfo>>> LeaderboardManager::GetTeamMembersLeaderboard(
    const std::string& teamId) {
    return Convert(LeaderboardClient().GetTeamMembersLeaderboard(teamId), ReadMembers);
}

engine::Task<std::optional<int>> LeaderboardManager::GetTeamScore(const std::string& teamId) {
    return Convert(LeaderboardClient().GetTeamScore(teamId), [](const TeamScoreResponse& team) { return team.score; });
}

}  // namespace brisklane
