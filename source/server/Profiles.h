#pragma once

#include "server/framework/Router.h"

namespace server {

class Profiles {
public:
    // While `isDiskFull` returns true, players can only replace a saved game that they already have.
    Profiles(Database& database, Router& router, std::function<bool()> isDiskFull);
};

}  // namespace server
