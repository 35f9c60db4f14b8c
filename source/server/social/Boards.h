#pragma once

#include "server/simulation/SimulatedPlayers.h"

namespace server {

// Who has won the most stars: in the world, in a country, as a team.
class Boards {
public:
    Boards(Database& database, Router& router, SimulatedPlayers& world);

    static constexpr const char* anybody = "1";
    // The best of the players that the condition of the query lets in: at most so many, or all of them for -1.
    Value::List Rows(const std::string& condition, std::vector<Value> values, int most) const;

private:
    static Response Post(const Request& request, SimulatedPlayers& world);
    // Among the players of these countries, or of the world; 0 for one without a score.
    std::int64_t Rank(const std::string& player, const std::vector<std::string>& countries) const;
    Value::List Teams() const;

    Database& database;
};

}  // namespace server
