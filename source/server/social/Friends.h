#pragma once

#include "server/social/Boards.h"

namespace server {

// The players' friends in the simulated social network. Friends who play have linked their social id. Simulated players
// take the place of the others.
class Friends {
public:
    Friends(Database& database, Router& router, SimulatedPlayers& world, const Boards& boards);

private:
    Response Link(const Request& request);
    Response Befriend(const Request& request);
    Value::List Board(const std::string& player) const;

    Database& database;
    const Boards& boards;
};

}  // namespace server
