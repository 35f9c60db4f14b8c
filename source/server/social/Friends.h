#pragma once

#include "server/social/Boards.h"

namespace server {

// The players' friends in the simulated social network. Those who play have told who they are there; simulated players
// stand in for the others.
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
