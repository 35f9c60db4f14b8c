#pragma once

#include "server/framework/Router.h"

namespace server {

// Each player's saved game, as one text that only the game understands.
class Profiles {
public:
    Profiles(Database& database, Router& router);
};

}  // namespace server
