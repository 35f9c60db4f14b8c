#pragma once

#include "server/simulation/SimulatedPlayers.h"

namespace server {

// The leaderboards: players and teams with the most stars, worldwide and by country.
class Leaderboards {
public:
    Leaderboards(Database& database, Router& router, SimulatedPlayers& simulation);

    // Returns the best players who match an SQL condition: at most `most` of them, or all for -1. Leaves out players
    // without a name.
    Value::List Rows(const std::string& condition, std::vector<Value> values, int most) const;

private:
    Response Post(const Request& request, SimulatedPlayers& simulation);
    // Returns the player's rank in these countries, or worldwide if there are none. Returns 0 for a player without a
    // score.
    std::int64_t Rank(const std::string& player, const std::vector<std::string>& countries) const;
    Value::List Teams() const;

    Database& database;
};

}  // namespace server
