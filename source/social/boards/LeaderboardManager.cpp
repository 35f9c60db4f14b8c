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
    if (const int trophies = Player().LeagueTrophiesCount; trophies > 0)
        totals.metadata = {{"league_trophies", std::to_string(trophies)}};
    return totals;
}

LeaderboardUserData OwnRow(const std::vector<LeaderboardUserData>& rows, int rankBelow) {
    const std::string& id = Account().UserId();
    const auto own = std::ranges::find(rows, id, &LeaderboardUserData::UserID);
    LeaderboardUserData place;
    place.Rank = own == rows.end() ? rankBelow : own->Rank;
    place.UserID = id;
    place.UserName = Player().PlayerName;
    place.CurrentLevel = Player().CurrentMatchThreeLevel;
    place.TotalStars = Player().TotalStars;
    return place;
}

// Sends waiting scores first, so that the boards include the player's latest one.
engine::Task<> SendPendingScore() {
    return Outbox::Instance().Bodies(OutboxKind::Score).empty() ? engine::FinishedTask() : Outbox::Instance().SendAll();
}

// Returns a callback that converts the reply with `read` and passes the result to `callback`.
template <class Callback, class Read>
auto ConvertReply(Read read, Callback callback) {
    return [read, callback = std::move(callback)](const auto& reply) {
        callback(reply ? std::optional(read(*reply)) : std::nullopt);
    };
}

auto ReadPlayers(PlayerLeaderboard& board) {
    return [&board](const LeaderboardResponseData& reply) {
        const int maxLevels = Miscellaneous().MaxLevels;
        auto rows = RankPlayers(reply.scores, std::max(maxLevels, reply.levels));
        board.OwnRow = OwnRow(rows, reply.rank);
        return rows;
    };
}

}  // namespace

template <class Row>
void LeaderboardTable<Row>::Fetch() {
    if (state != LeaderboardState::Missing && state != LeaderboardState::Failed) return;
    state = LeaderboardState::Requested;
    SendPendingScore().WhenDone(
        [this] { request([this](std::optional<std::vector<Row>> rows) { OnReply(std::move(rows)); }); });
}

template <class Row>
void LeaderboardTable<Row>::OnReply(std::optional<std::vector<Row>> rows) {
    const bool isOutdated = state == LeaderboardState::Outdated;
    hasFailed = !rows;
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
    : World([this](auto callback) {
          LeaderboardClient().GetGlobalLeaderboard(ConvertReply(ReadPlayers(World), callback));
      }),
      Country([this](auto callback) {
          LeaderboardClient().GetCountryLeaderboard(boost::to_lower_copy(Player().PlayerCountry),
                                                    ConvertReply(ReadPlayers(Country), callback));
      }),
      Friends([](auto callback) { LeaderboardClient().GetFriendsLeaderboard(ConvertReply(RankFriends, callback)); }),
      Teams([](auto callback) { LeaderboardClient().GetTeamsLeaderboard(ConvertReply(RankTeams, callback)); }),
      account(Session().account.StopToken()) {
    Register();
    AccountLinks().FriendsSent.Add([this] {
        Friends.Invalidate();
        Invalidated();
    });
}

void LeaderboardManager::PostScore() {
    const LeaderboardPostRequestData totals = Totals();
    if (totals.stars > MaxStarsAt(totals.level)) return engine::LogWarning("PostScore: TotalStars out of range");
    LeaderboardClient().PostScore(totals);
    InvalidateLoad();
}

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
    account = Session().account.StopToken();
    InvalidateLoad();
    Friends.Rows.clear();
    World.OwnRow.reset();
    Country.OwnRow.reset();
    Friends.Changed();
}

void LeaderboardManager::GetTeamMembersLeaderboard(const std::string& teamId,
                                                   std::function<void(std::vector<ClanMemberInfo>)> callback) {
    LeaderboardClient().GetTeamMembersLeaderboard(
        teamId, [callback = std::move(callback)](const std::optional<QuvoLeaderboardManager::Players>& players) {
            if (!players) return;
            std::vector<ClanMemberInfo> members;
            for (const LeaderboardResponseItem& player : *players) {
                ClanMemberInfo& member = members.emplace_back();
                member.Rank = static_cast<int>(members.size());
                member.ID = player.uid;
                member.Name = player.name;
                member.Level = player.level;
                member.TotalStars = player.stars;
            }
            callback(std::move(members));
        });
}

void LeaderboardManager::GetTeamScore(const std::string& teamId, std::function<void(int)> callback) {
    LeaderboardClient().GetTeamScore(teamId, std::move(callback));
}

}  // namespace brisklane
