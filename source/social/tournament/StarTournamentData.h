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
    std::string TournamentId;  // the start time, as used in reports
    engine::DateTime StartTime;
    engine::DateTime EndTime;  // slightly later than the backend's, which has counted all stars by then
    int PoolSize = 0;          // never set, like `PoolRange` and `GroupId`
    std::optional<std::vector<int>> PoolRange;
    std::vector<GenericRewardData> Rewards;        // by rank
    std::optional<TournamentGroupData> GroupData;  // `std::nullopt` until the player takes part
    std::optional<std::string> GroupId;
    int Rank = 0;  // the player's; 0 if the player isn't in the group

    bool HasPrize() const { return Rank > 0 && Rank <= std::ssize(Rewards); }

    // The running tournament as saved on this device, so that the hub can show it offline.
    static std::optional<StarTournamentData> GenerateFromSave();
    static void SaveLocalCurrentTournament(const StarTournamentData& data);
    static void ClearLocalCurrentTournament();
};
BOOST_DESCRIBE_STRUCT(StarTournamentData, (),
                      (TournamentId, StartTime, EndTime, PoolSize, PoolRange, Rewards, GroupData, GroupId, Rank))

}  // namespace brisklane
