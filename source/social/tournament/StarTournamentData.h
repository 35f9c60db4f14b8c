#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "game/rewards/GenericRewardData.h"
#include "social/tournament/PlayerEntryData.h"

namespace brisklane {

struct TournamentGroupData {
    std::vector<PlayerEntryData> Players;  // by rank
};
BOOST_DESCRIBE_STRUCT(TournamentGroupData, (), (Players))

struct StarTournamentData {
    std::string TournamentId;  // its start, for the reports
    engine::DateTime StartTime;
    engine::DateTime EndTime;  // a little after the backend's, which by then has counted everything
    int PoolSize = 0;          // this, the range and the group's id are never filled
    std::optional<std::vector<int>> PoolRange;
    std::vector<GenericRewardData> Rewards;        // by rank
    std::optional<TournamentGroupData> GroupData;  // once the player takes part
    std::optional<std::string> GroupId;
    int Rank = 0;  // of the player; 0 for who isn't in the group

    // The running tournament as this device keeps it: the home screen shows it offline, too.
    static std::optional<StarTournamentData> GenerateFromSave();
    static void SaveLocalCurrentTournament(const StarTournamentData& data);
    static void ClearLocalCurrentTournament();
};
BOOST_DESCRIBE_STRUCT(StarTournamentData, (),
                      (TournamentId, StartTime, EndTime, PoolSize, PoolRange, Rewards, GroupData, GroupId, Rank))

}  // namespace brisklane
