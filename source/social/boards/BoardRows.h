#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "backend/wire/CompetitionRecords.h"

namespace brisklane {

// A player's place on a board.
struct LeaderboardUserData {
    int Rank = 0;  // from 1
    std::string UserID;
    std::string FacebookId;
    std::string UserName;
    int TotalStars = 0;
    int CurrentLevel = 0;
    std::string ClanId;
    std::string ClanName;
    std::string LeagueTrophies;  // "" for none
    std::string BattlePassId;    // of the season whose premium pass the player holds

    std::string ToString() const;
};

struct ClanLeaderboardItemInfo {
    int Rank = 0;
    std::string ClanId;
    std::string ClanName;
    std::string ClanBadge;  // names a picture; written by other players
    std::int64_t Score = 0;

    std::string ToString() const { return ClanId + " " + ClanName; }
};

// Players with more than anybody can have won are left out, and those below them move up.
std::vector<LeaderboardUserData> RankPlayers(const std::vector<LeaderboardResponseItem>& players, int maxLevels);
std::vector<LeaderboardUserData> RankFriends(const std::vector<LeaderboardResponseItem>& friends);
std::vector<ClanLeaderboardItemInfo> RankTeams(const std::vector<TeamLeaderboardResponseItem>& teams);

// Three for each level that was won.
constexpr std::int64_t MostStarsAt(std::int64_t level) { return 3 * (level - 1); }

}  // namespace brisklane
