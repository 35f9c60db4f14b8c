#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "backend/wire/CompetitionRecords.h"

namespace brisklane {

struct LeaderboardUserData {
    int Rank = 0;  // from 1
    std::string UserID;
    std::string FacebookId;
    std::string UserName;
    int TotalStars = 0;
    int CurrentLevel = 0;
    std::string ClanId;
    std::string ClanName;
    std::string LeagueTrophies;  // empty if there are none
    std::string BattlePassId;    // the season whose premium pass the player has

    std::string ToString() const;
};

struct ClanLeaderboardItemInfo {
    int Rank = 0;
    std::string ClanId;
    std::string ClanName;
    std::string ClanBadge;  // an image's name, chosen by other players
    std::int64_t Score = 0;

    std::string ToString() const { return ClanId + " " + ClanName; }
};

// Leaves out players without a name or with an impossible level or number of stars. Players below them move up.
std::vector<LeaderboardUserData> RankPlayers(const std::vector<LeaderboardResponseItem>& players, int maxLevels);
std::vector<LeaderboardUserData> RankFriends(const std::vector<LeaderboardResponseItem>& friends);
std::vector<ClanLeaderboardItemInfo> RankTeams(const std::vector<TeamLeaderboardResponseItem>& teams);

// Three stars for each level below `level`.
constexpr std::int64_t MaxStarsAt(std::int64_t level) { return 3 * (level - 1); }

}  // namespace brisklane
