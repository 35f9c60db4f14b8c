#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "game/rewards/GenericRewardData.h"
#include "social/tournament/PlayerEntryData.h"

namespace brisklane {

struct LeagueGroupData {
    std::optional<std::string> GroupID;    // never filled
    std::vector<PlayerEntryData> Players;  // by rank
};
BOOST_DESCRIBE_STRUCT(LeagueGroupData, (), (GroupID, Players))

struct LeagueData {
    std::string championsLeagueId;
    engine::DateTime StartTime;
    engine::DateTime EndTime;  // a little after the backend's, which by then has counted everything
    int PoolSize = 0;
    std::vector<int> LevelData;              // the stages' levels, of a league that runs
    std::vector<GenericRewardData> Rewards;  // by rank
    std::optional<LeagueGroupData> GroupData;
    std::optional<std::string> GroupId;  // never filled
    int Rank = 0;                        // of the player; 0 until it is known

    // The running league as this device keeps it, without its standings: the player goes on with it offline, too.
    static std::optional<LeagueData> LoadLeagueData();
    static void SaveLeagueData(const LeagueData& data);
    static void ClearLocalLeagueData();
};
BOOST_DESCRIBE_STRUCT(LeagueData, (),
                      (championsLeagueId, StartTime, EndTime, PoolSize, LevelData, Rewards, GroupData, GroupId, Rank))

}  // namespace brisklane
