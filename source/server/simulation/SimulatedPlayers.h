#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "server/GameData.h"
#include "server/framework/Database.h"

namespace server {

// Higher than any level that will ever be published. Limits the levels in requests.
constexpr std::int64_t highestLevel = 100'000;

struct GameRules {
    int levels = 1;
    int helpsPerHour = 0;
    std::int64_t secondsBetweenRequests = 0;
    int passDays = 0;

    static GameRules Read(const GameData& data);
};

// The simulated players in the database. Call `CatchUp` before you read anything that they take part in. It creates the
// players, and later updates them.
class SimulatedPlayers {
public:
    SimulatedPlayers(Database& database, const GameData& data);

    void CatchUp();
    // Creates a player who has reached `level`, if there are so many levels. Returns the id.
    std::string Create(std::int64_t level);
    // Returns the id of a new team without members. Simulated members lead the team if `isSimulated` is set.
    std::string CreateTeam(const std::string& name, bool open, const std::string& metadata, std::int64_t requiredLevel,
                           bool isSimulated);
    // An SQL condition for the teams of the server that have much room. There are always at least 50 of them.
    static constexpr const char* joinable = "simulated AND open AND size < 30";
    // Registers a column of timestamps. If the clock was ahead and is right again, `CatchUp` moves the column's future
    // times back by the same amount.
    void RegisterTimes(std::string table, std::string column);

    struct Score {
        std::int64_t level, stars;
        std::int64_t since;  // when the player reached `stars`; with equal stars, the earlier one ranks higher
        std::int64_t trophies;
    };
    void SaveScore(const std::string& player, const Score& score);
    // An SQL condition for the scores on the worldwide leaderboard. The simulated members of founded teams aren't
    // there, because they would leave no place for others.
    static constexpr const char* isRanked = "country IS NOT '-'";

    GameRules Rules() const { return GameRules::Read(data); }

    // The simulated players on the leaderboards and in contests. The others only play in teams.
    static constexpr int rivals = 600;

private:
    void CreateTeamTotals();
    // Returns the number of the next simulated player. All lower ones are in use.
    std::int64_t CountNumbers() const;
    void Add(std::int64_t number);
    // Updates all simulated players with numbers in this range who have played lately.
    void Update(std::int64_t first, std::int64_t last);
    bool HasRealMates(const std::string& player) const;
    // Creates teams until there are enough for new players.
    void CreateTeams();

    Database& database;
    const GameData& data;
    std::vector<std::pair<std::string, std::string>> timeColumns;
};

}  // namespace server
