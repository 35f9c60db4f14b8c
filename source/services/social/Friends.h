#pragma once

#include "services/social/Boards.h"

namespace services {

// The players' friends in the simulated social network. Those who play have told who they are there; simulated players
// stand in for the others.
class Friends {
public:
    Friends(Store& store, Router& router, World& world, const Boards& boards);

private:
    Answer Link(const Request& request);
    Answer Befriend(const Request& request);
    Value::List Board(const std::string& player) const;

    Store& store;
    const Boards& boards;
};

}  // namespace services
