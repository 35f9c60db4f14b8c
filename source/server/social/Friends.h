#pragma once

#include "server/social/Leaderboards.h"

namespace server {

// The players' friends in the simulated social network. Friends who play have linked their social id. Simulated players
// take the place of the others.
class Friends {
public:
    Friends(Database& database, Router& router, SimulatedPlayers& simulation, const Leaderboards& leaderboards);

private:
    Response Link(const Request& request);
    Response Befriend(const Request& request);
    Value::List Leaderboard(const std::string& player) const;

    Database& database;
    const Leaderboards& leaderboards;
};

}  // namespace server
