#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "game/rewards/GenericRewardData.h"
#include "social/tournament/PlayerEntryData.h"

namespace brisklane {

struct LeagueGroupData {
    std::optional<std::string> GroupID;    // never set
    std::vector<PlayerEntryData> Players;  // by rank
};
BOOST_DESCRIBE_STRUCT(LeagueGroupData, (), (GroupID, Players))

struct LeagueData {
    std::string championsLeagueId;
    engine::DateTime StartTime;
    engine::DateTime EndTime;  // slightly later than the backend's, which has counted all scores by then
    int PoolSize = 0;
    std::vector<int> LevelData;              // the level of each stage; only for a running league
    std::vector<GenericRewardData> Rewards;  // by rank
    std::optional<LeagueGroupData> GroupData;
    std::optional<std::string> GroupId;  // never set
    int Rank = 0;                        // the player's; 0 until it is known

    // The running league as saved on this device, without standings. It lets the player continue offline.
    static std::optional<LeagueData> LoadLeagueData();
    static void SaveLeagueData(const LeagueData& data);
    static void ClearLocalLeagueData();
};
BOOST_DESCRIBE_STRUCT(LeagueData, (),
                      (championsLeagueId, StartTime, EndTime, PoolSize, LevelData, Rewards, GroupData, GroupId, Rank))

}  // namespace brisklane
