#pragma once

#include "server/framework/Router.h"

namespace server {

// Stores each player's saved game as a text that only the game understands.
class Profiles {
public:
    Profiles(Database& database, Router& router);
};

}  // namespace server
