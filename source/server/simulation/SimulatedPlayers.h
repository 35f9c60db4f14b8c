#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "server/GameData.h"
#include "server/framework/Database.h"

namespace server {

// Beyond all that will ever be published; what a caller says of a level stays below.
constexpr std::int64_t highestLevel = 100'000;

// Numbers of the game's documents that the maker's side must keep to.
struct GameRules {
    int levels = 1;
    int helpsAnHour = 0;
    std::int64_t secondsBetweenRequests = 0;
    int passDays = 0;

    static GameRules Read(const GameData& data);
};

// The season pass that runs at a moment, on the Pacific clock. The game's clients build the same id.
struct SeasonPass {
    std::string id;
    std::int64_t begun;

    static SeasonPass At(std::int64_t now, int days);
    // When this simulated player bought it; none for most.
    std::optional<std::int64_t> BoughtBy(int rival) const;
};

// The simulated players among the others in the database. They are brought up to the moment whenever somebody asks for
// what they take part in; until the first question there are none.
class SimulatedPlayers {
public:
    SimulatedPlayers(Database& database, const GameData& data);

    void CatchUp();
    // A column tells when something happened. What lies ahead there was written by a clock that was wrong: when the
    // world catches up, it becomes as old as it was by that clock.
    void RegisterTimes(std::string table, std::string column);

    // What a player has reached, for the boards.
    struct Score {
        std::int64_t level, stars;
        std::int64_t since;  // who has had as many stars for longer stands above the others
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
