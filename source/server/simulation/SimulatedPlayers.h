#pragma once

#include <cstdint>
#include <functional>
#include <optional>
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
    std::function<void()> eachMinute = [] {};  // called by `CatchUp`
    // Registers a column of timestamps. If the clock was ahead and is right again, `CatchUp` moves the column's future
    // times back by the same amount.
    void RegisterTimes(std::string table, std::string column);

    struct Score {
        std::int64_t level, stars;
        std::int64_t since;  // when the player reached `stars`; with equal stars, the earlier one ranks higher
        std::int64_t trophies;
    };
    void SaveScore(const std::string& player, const Score& score);

    GameRules Rules() const { return GameRules::Read(data); }

    static constexpr int rivals = 600;

private:
    void CreateTeamTotals();
    void FindAcquaintances(std::int64_t seen);
    void Populate(std::int64_t now);
    void CreateTeams(std::int64_t now);

    Database& database;
    const GameData& data;
    std::vector<std::pair<std::string, std::string>> timeColumns;
};

}  // namespace server
