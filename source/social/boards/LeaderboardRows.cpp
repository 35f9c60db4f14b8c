/*
 * Turns backend replies into ranked board rows. Nothing is sorted: rows keep the order of the
 * reply, and the rank is the position among the rows that were kept. Each kind of board has its
 * own filter: players must be plausible, friends must be distinct, and teams all pass.
 */
#include "social/boards/LeaderboardRows.h"

#include <fmt/core.h>
#include <set>

namespace brisklane {
namespace {

void Append(std::vector<LeaderboardUserData>& board, const LeaderboardResponseItem& player) {
    LeaderboardUserData& row = board.emplace_back();
    // The new row is already counted, so the first one gets rank 1.
    row.Rank = static_cast<int>(board.size());
    row.UserID = player.uid;
    row.FacebookId = player.fbId;
    row.UserName = player.name;
    row.TotalStars = player.stars;
    row.CurrentLevel = player.level;
    row.ClanId = player.teamId;
    row.ClanName = player.teamName;
    row.BattlePassId = player.seasonPass.value_or("");
    for (const KeyValue& entry : player.metadata)
        if (entry.key == "league_trophies") row.LeagueTrophies = entry.value;
}

bool IsPlausible(const LeaderboardResponseItem& player, int maxLevels) {
    // With maxLevels 100, level 101 is still allowed, as finishing level 100 leads there, with at
    // most 3 * 100 = 300 stars; level 102 is left out.
    return player.level <= maxLevels + 1 && player.stars <= MaxStarsAt(player.level) && !player.name.empty();
}

}  // namespace

std::string LeaderboardUserData::ToString() const {
    return fmt::format("{}: {}: {}: {}: {}: {} {}", Rank, UserID, UserName, ClanId, ClanName, CurrentLevel, TotalStars);
}

std::vector<LeaderboardUserData> RankPlayers(const std::vector<LeaderboardResponseItem>& players, int maxLevels) {
    std::vector<LeaderboardUserData> board;
    for (const LeaderboardResponseItem& player : players)
        if (IsPlausible(player, maxLevels)) Append(board, player);
    return board;
}

std::vector<LeaderboardUserData> RankFriends(const std::vector<LeaderboardResponseItem>& friends) {
    std::vector<LeaderboardUserData> board;
    // Inserting a uid seen before reports false, so the first entry stays and later ones take no
    // rank.
    std::set<std::string> seen;
    for (const LeaderboardResponseItem& player : friends)
        if (seen.insert(player.uid).second) Append(board, player);
    return board;
}

std::vector<ClanLeaderboardItemInfo> RankTeams(const std::vector<TeamLeaderboardResponseItem>& teams) {
    std::vector<ClanLeaderboardItemInfo> board;
    // The size is read before the row is added, hence the + 1 in the rank.
    for (const TeamLeaderboardResponseItem& team : teams)
        board.push_back({.Rank = static_cast<int>(board.size()) + 1,
                         .ClanId = team.tid,
                         .ClanName = team.name,
                         .ClanBadge = team.GetMetaDataValue("badge"),
                         .Score = team.score});
    return board;
}

}  // namespace brisklane
