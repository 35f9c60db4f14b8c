#pragma once

#include <cstdint>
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
    int helpsAnHour = 0;
    std::int64_t secondsBetweenRequests = 0;
    int passDays = 0;

    static GameRules Read(const GameData& data);
};

// The season pass that is on sale at a given time. Days begin at midnight in UTC-8. The game computes the same id.
struct SeasonPass {
    std::string id;
    std::int64_t begun;

    static SeasonPass At(std::int64_t now, int days);
    // Returns when this simulated player buys the pass, which may be in the future, or `nullopt` for most players.
    std::optional<std::int64_t> BoughtBy(int rival) const;
};

// The simulated players in the database. The first `CatchUp` creates them, and later ones update them. It is called
// before a request reads anything that they take part in.
class SimulatedPlayers {
public:
    SimulatedPlayers(Database& database, const GameData& data);

    void CatchUp();
    // Registers a column of timestamps. If the clock was ahead, such a column contains times in the future. When the
    // clock is right again, `CatchUp` moves them back by the same time.
    void RegisterTimes(std::string table, std::string column);

    struct Score {
        std::int64_t level, stars;
        std::int64_t since;  // when the player reached `stars`; with equal stars, the earlier one ranks higher
        std::int64_t trophies;
    };
    void KeepScore(const std::string& player, const Score& score);

    GameRules Rules() const { return GameRules::Read(data); }

    static constexpr int rivals = 600;

private:
    void SumUpTeams();
    void Populate(std::int64_t now);
    void FoundTeams(std::int64_t now);

    Database& database;
    const GameData& data;
    std::vector<std::pair<std::string, std::string>> moments;
};

}  // namespace server
