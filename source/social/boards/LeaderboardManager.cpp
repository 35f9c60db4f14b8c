#include "social/boards/LeaderboardManager.h"

#include <algorithm>
#include <boost/algorithm/string/case_conv.hpp>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/clients/QuvoLeaderboardManager.h"
#include "backend/session/Debts.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Log.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "social/accounts/BackendServiceManager.h"

namespace brisklane {
namespace {

QuvoLeaderboardManager& Client() { return QuvoLeaderboardManager::Instance(); }

LeaderboardPostRequestData Totals() {
    LeaderboardPostRequestData totals{.name = Player().PlayerName,
                                      .teamId = CustomDataManager::Instance()->GetString("MyTeamID", ""),
                                      .level = Player().CurrentMatchThreeLevel,
                                      .stars = Player().TotalStars};
    if (const int trophies = Player().LeagueTrophiesCount; trophies > 0)
        totals.metadata = {{"league_trophies", std::to_string(trophies)}};
    return totals;
}

LeaderboardUserData OwnPlace(const std::vector<LeaderboardUserData>& rows, int rankBelow) {
    const std::string& id = BackendServiceManager::Instance().UserId();
    const auto own = std::ranges::find(rows, id, &LeaderboardUserData::UserID);
    LeaderboardUserData place;
    place.Rank = own == rows.end() ? rankBelow : own->Rank;
    place.UserID = id;
    place.UserName = Player().PlayerName;
    place.CurrentLevel = Player().CurrentMatchThreeLevel;
    place.TotalStars = Player().TotalStars;
    return place;
}

// Takes over what `read` makes of the answer. A failure leaves the board as it was.
template <class Row, class Read>
auto Into(Board<Row>& board, Read read) {
    board.IsAsked = true;
    return [&board, read, wanted = board.Standings.Wanted()](const auto& answer) {
        board.IsAsked = false;
        board.IsLoaded = !wanted.stop_requested();
        board.HasFailed = !answer;
        if (!answer) QuvoBackendService::Instance().AskAgainLater();
        if (answer) board.Rows = read(*answer);
        if (answer && !board.Rows.empty())
            engine::LogInfo("Leaderboard of {}, led by {}", board.Rows.size(), board.Rows.front().ToString());
        board.Changed();
        if (!board.IsLoaded) LeaderboardManager::Instance().UpdateLeaderboardData();
    };
}

auto IntoPlayers(PlayerBoard& board) {
    return Into(board, [&board](const LeaderboardResponseData& answer) {
        const int maxLevels = LoadedGameConfigurations::Instance().miscellaneousConfigs->MaxLevels;
        auto rows = RankPlayers(answer.scores, std::max(maxLevels, answer.levels));
        board.OwnPlace = OwnPlace(rows, answer.rank);
        return rows;
    });
}

}  // namespace

LeaderboardManager::LeaderboardManager() : account(QuvoBackendService::Instance().account.Wanted()) {
    Register();
    QuvoAuthenticationManager::Instance().FriendsTold.Add([this] {
        Friends.Invalidate();
        Invalidated();
    });
}

void LeaderboardManager::PostScore() {
    const LeaderboardPostRequestData totals = Totals();
    if (totals.stars > MostStarsAt(totals.level)) return engine::LogWarning("PostScore: TotalStars out of range");
    Client().PostScore(totals);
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
    if (!BackendServiceManager::Instance().IsInternetReachable()) return;
    ForgetOtherAccount();
    if (Debts::Instance().Bodies(DebtKind::Score).empty()) return FetchDueBoards();
    // The boards are to count the player's latest score, which has to arrive first.
    if (!std::exchange(isUpdateDue, true))
        Debts::Instance().Pay().WhenDone([this] {
            isUpdateDue = false;
            FetchDueBoards();
        });
}

void LeaderboardManager::FetchDueBoards() {
    if (World.IsDue()) Client().GetGlobalLeaderboard(IntoPlayers(World));
    if (Country.IsDue())
        Client().GetCountryLeaderboard(boost::to_lower_copy(Player().PlayerCountry), IntoPlayers(Country));
    if (Friends.IsDue() && QuvoAuthenticationManager::Instance().HasProvider(AuthProvider::Facebook))
        Client().GetFriendsLeaderboard(Into(Friends, RankFriends));
    if (Teams.IsDue()) Client().GetTeamsLeaderboard(Into(Teams, RankTeams));
}

void LeaderboardManager::ForgetOtherAccount() {
    if (!account.stop_requested()) return;
    account = QuvoBackendService::Instance().account.Wanted();
    InvalidateLoad();
    Friends.Rows.clear();
    World.OwnPlace.reset();
    Country.OwnPlace.reset();
    Friends.Changed();
}

void LeaderboardManager::GetTeamMembersLeaderboard(const std::string& teamId,
                                                   std::function<void(std::vector<ClanMemberInfo>)> callback) {
    Client().GetTeamMembersLeaderboard(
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
    Client().GetTeamScore(teamId, std::move(callback));
}

}  // namespace brisklane
